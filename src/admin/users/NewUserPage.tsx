import { useState } from 'react'
import type { User } from '../../../records/admin'
import { UserRole } from '../../../records/identity'
import { apiClient } from '../../core/requests'
import { markForTranslation, translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { Card, CardTitle } from '../../ui/Card'
import { Form } from '../../ui/forms/Form'
import { FieldGroup, FormField } from '../../ui/forms/FormField'
import { Select } from '../../ui/forms/inputs'
import { PageFormButtons } from '../../ui/forms/SubmitButton'
import { TextField } from '../../ui/forms/TextField'
import { UserNameFields } from './UserNameFields'

const newUserDefaults = { LastName: '', FirstName: '', MiddleName: '', Email: '', Password: '', Role: UserRole.Employee as number }

const newUserRoleOptions = [
  { value: UserRole.Employee, label: markForTranslation('Сотрудник') },
  { value: UserRole.AccountAdmin, label: markForTranslation('Администратор аккаунта') },
]

/** Lets a colleague in: he can sign in as soon as he is told his password. */
export function NewUserPage() {
  const { accountId, goToList } = useNav()
  const [values, setValues] = useState(newUserDefaults)
  const change = (typed: Partial<typeof values>) => setValues({ ...values, ...typed })

  usePageTitle(translate('Новый пользователь'), translate('Добавление сотрудника в аккаунт'))

  return (
    <Form send={() => apiClient.post<User>(`api/users?accountId=${accountId}`, values)} onDone={() => goToList('users')}>
      <Card>
        <CardTitle className="mb-4">{translate('Личные данные')}</CardTitle>
        <FieldGroup>
          <UserNameFields values={values} onChange={change} />
          <FormField label={translate('Роль')}>
            <Select value={values.Role} onChange={({ target }) => change({ Role: Number(target.value) })}>
              {newUserRoleOptions.map(({ value, label }) => (
                <option key={value} value={value}>
                  {translate(label)}
                </option>
              ))}
            </Select>
          </FormField>
        </FieldGroup>
      </Card>
      <Card>
        <CardTitle className="mb-4">{translate('Учётная запись')}</CardTitle>
        <FieldGroup>
          <TextField required type="email" label="Email" placeholder="ivan@example.com" value={values.Email} onChange={(Email) => change({ Email })} />
          <TextField
            required
            type="password"
            // Otherwise browsers fill in the administrator's own e-mail and password.
            autoComplete="new-password"
            label={translate('Пароль')}
            hint={translate('Не короче 6 символов')}
            placeholder={translate('Минимум 6 символов')}
            value={values.Password}
            onChange={(Password) => change({ Password })}
          />
        </FieldGroup>
      </Card>
      <PageFormButtons backTo={`/accounts/${accountId}/users`} submitLabel={translate('Создать пользователя')} busyLabel={translate('Создание…')} />
    </Form>
  )
}
