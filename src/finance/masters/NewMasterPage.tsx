import { useState } from 'react'
import type { Master } from '../../../records/finance'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { useAccountPath } from '../../shell/useAccountPath'
import { Form } from '../../ui/forms/Form'
import { PageFormButtons } from '../../ui/forms/SubmitButton'
import { MasterFields, type MasterForm } from './MasterFields'

export function NewMasterPage() {
  const { accountId, goToList } = useNav()
  const path = `${useAccountPath()}/auto-service-masters`
  const [values, setValues] = useState<MasterForm>({ FullName: '', Phone: '', PassportData: '', Notes: '' })

  usePageTitle(translate('Новый мастер'), translate('Добавление мастера автосервиса'))

  return (
    <Form send={() => apiClient.post<Master>(path, values)} onDone={() => goToList('masters')}>
      <MasterFields values={values} onChange={setValues} />
      <PageFormButtons backTo={`/accounts/${accountId}/masters`} submitLabel={translate('Создать')} busyLabel={translate('Создание…')} />
    </Form>
  )
}
