import { useState } from 'react'
import type { Master } from '../../../records/finance'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { useAccountPath } from '../../shell/useAccountPath'
import { Card, CardTitle } from '../../ui/Card'
import { Form } from '../../ui/forms/Form'
import { PageFormButtons } from '../../ui/forms/SubmitButton'
import { emptyMasterForm, MasterFields } from './MasterFields'

export function NewMasterPage() {
  const { accountId, goToList } = useNav()
  const path = `${useAccountPath()}/auto-service-masters`
  const [values, setValues] = useState(emptyMasterForm)

  usePageTitle(translate('Новый мастер'), translate('Добавление мастера автосервиса'))

  return (
    <Form send={() => apiClient.post<Master>(path, values)} onDone={() => goToList('masters')}>
      <Card>
        <CardTitle className="mb-4">{translate('Данные мастера')}</CardTitle>
        <MasterFields values={values} onChange={setValues} />
      </Card>
      <PageFormButtons backTo={`/accounts/${accountId}/masters`} submitLabel={translate('Создать')} busyLabel={translate('Создание…')} />
    </Form>
  )
}
