import { useNavigate } from 'react-router'
import type { AutoServiceClient } from '../../records/clients'
import { accessRightOf, Module } from '../../records/modules'
import type { NewOrderBody, WorkOrder } from '../../records/orders'
import { useModules } from '../core/ModulesProvider'
import { outcomeOf } from '../core/outcomeOf'
import { apiClient } from '../core/requests'
import { translate } from '../i18n/translate'
import { useNav } from '../shell/NavigationProvider'
import { usePageTitle } from '../shell/PageHeaderProvider'
import { useAccountPath } from '../shell/useAccountPath'
import { Button, LinkButton } from '../ui/buttons/Button'
import { useClientSources } from './form/ClientCommonFields'
import { ClientFormCards } from './form/ClientFormCards'
import { useNewClient } from './form/useNewClient'

/** Adds a client, and opens a work order for him at once if the user wants one. */
export function NewClientPage() {
  const { accountId, goToList } = useNav()
  const accountPath = useAccountPath()
  const navigate = useNavigate()
  const { canUse } = useModules()
  const sources = useClientSources()
  const { clientForm, storedClient, create } = useNewClient()
  const { check, saving } = clientForm
  const clientsPath = `/accounts/${accountId}/clients`

  usePageTitle(translate('Новый клиент'), translate('Добавление в справочник клиентов и автомобилей'))

  async function createClient() {
    if (!check()) return
    const client = await create(async (content) => ({ content, error: '' }))
    if (client) goToList('clients')
  }

  async function createClientAndOrder() {
    if (!check()) return
    const order = await create((client) => postOrder(`${accountPath}/auto-service-orders`, client))
    if (order) void navigate(`/accounts/${accountId}/orders/${order.Id}/edit`)
  }

  // The client is there, only his order is still missing.
  if (storedClient) {
    return (
      <ClientFormCards clientForm={clientForm} sources={sources} locked onSubmit={createClientAndOrder}>
        <LinkButton to={clientsPath}>{translate('К списку клиентов')}</LinkButton>
        <Button variant="primary" type="submit" loading={saving}>
          {saving ? translate('Создание…') : translate('Создать заказ')}
        </Button>
      </ClientFormCards>
    )
  }

  return (
    <ClientFormCards clientForm={clientForm} sources={sources} onSubmit={createClient}>
      <LinkButton to={clientsPath}>{translate('Отмена')}</LinkButton>
      {canUse(Module.Orders, accessRightOf(Module.Orders)) && (
        <Button variant="ghost" disabled={saving} onClick={createClientAndOrder}>
          {saving ? translate('Создание…') : translate('Создать клиента и заказ')}
        </Button>
      )}
      <Button variant="primary" type="submit" loading={saving}>
        {saving ? translate('Создание…') : translate('Создать клиента')}
      </Button>
    </ClientFormCards>
  )
}

async function postOrder(path: string, client: AutoServiceClient) {
  const body: NewOrderBody = { ClientId: client.Id, VehicleId: null, Notes: null }
  const { content, error } = await outcomeOf(apiClient.post<WorkOrder>(path, body), '')
  return { content, error: content ? '' : `${translate('Клиент создан, но не удалось создать заказ.')} ${error}` }
}
