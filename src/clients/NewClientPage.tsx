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
import { announce } from '../ui/announce'
import { Form } from '../ui/forms/Form'
import { OtherSubmitButton, PageFormButtons } from '../ui/forms/SubmitButton'
import { useClientSources } from './form/ClientCommonFields'
import { ClientFormCards } from './form/ClientFormCards'
import { useNewClient } from './form/useNewClient'

/** Adds a client, and opens a work order for him at once if the user wants one. */
export function NewClientPage() {
  const { accountId } = useNav()
  const navigate = useNavigate()
  const { canUse } = useModules()
  const ordersPath = `${useAccountPath()}/auto-service-orders`
  const sources = useClientSources()
  const { form, storedClient, create } = useNewClient()
  const clientsPath = `/accounts/${accountId}/clients`
  const busyLabel = translate('Создание…')

  usePageTitle(translate('Новый клиент'), translate('Добавление в справочник клиентов и автомобилей'))

  /** Replies with the address where the user goes on. */
  const send = (intent?: string) =>
    create(async (client) => {
      if (!storedClient && intent !== 'order') return { Content: clientsPath }
      const { content: order, error } = await postOrder(ordersPath, client)
      if (!order) return { Errors: [`${translate('Клиент создан, но не удалось создать заказ.')} ${error}`] }
      return { Content: `/accounts/${accountId}/orders/${order.Id}/edit` }
    })

  function goOn(nextPath: string) {
    void navigate(nextPath, { replace: true })
    announce(translate('Сохранено'))
  }

  return (
    <Form send={send} onSaved={(nextPath, isOpen) => isOpen && goOn(nextPath)} fieldSet={form.values.activeType}>
      <ClientFormCards {...form} sources={sources} locked={storedClient !== null} />
      {storedClient ? (
        // The client is there, only his order is still missing.
        <PageFormButtons
          backTo={clientsPath}
          backLabel={translate('К списку клиентов')}
          submitLabel={translate('Создать заказ')}
          busyLabel={busyLabel}
        />
      ) : (
        <PageFormButtons backTo={clientsPath} submitLabel={translate('Создать клиента')} busyLabel={busyLabel}>
          {canUse(Module.Orders, accessRightOf(Module.Orders)) && (
            <OtherSubmitButton intent="order" busyLabel={busyLabel}>
              {translate('Создать клиента и заказ')}
            </OtherSubmitButton>
          )}
        </PageFormButtons>
      )}
    </Form>
  )
}

function postOrder(path: string, client: AutoServiceClient) {
  const body: NewOrderBody = { ClientId: client.Id, VehicleId: null, Notes: null }
  return outcomeOf(apiClient.post<WorkOrder>(path, body), '')
}
