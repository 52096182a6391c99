import { useState } from 'react'
import type { AccountRole, AccountRoleBody } from '../../../records/admin'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { useAccountPath } from '../../shell/useAccountPath'
import { Form } from '../../ui/forms/Form'
import { PageFormButtons } from '../../ui/forms/SubmitButton'
import { RoleFields, useModuleSettings } from './RoleFields'

export function NewRolePage() {
  const { accountId, goToList } = useNav()
  const path = `${useAccountPath()}/roles`
  const modules = useModuleSettings()
  const [values, setValues] = useState<AccountRoleBody>({ Name: '', AccessRights: [] })

  usePageTitle(translate('Новая роль'), translate('Создание роли с правами доступа'))

  return (
    <Form send={() => apiClient.post<AccountRole>(path, values)} onDone={() => goToList('roles')}>
      <RoleFields values={values} onChange={setValues} modules={modules} />
      <PageFormButtons backTo={`/accounts/${accountId}/roles`} submitLabel={translate('Создать роль')} busyLabel={translate('Создание…')} />
    </Form>
  )
}
