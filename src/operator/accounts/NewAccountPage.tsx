import { useState } from 'react'
import type { AccountListItem } from '../../../records/operator'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { Card, CardTitle } from '../../ui/Card'
import { Form } from '../../ui/forms/Form'
import { PageFormButtons } from '../../ui/forms/SubmitButton'
import { TextField } from '../../ui/forms/TextField'
import { AccountFields } from './AccountFields'

const newAccountDefaults = { Name: '', Email: '', Phone: '', AdminFirstName: '', AdminLastName: '', AdminEmail: '', AdminPassword: '' }

/** A shop that the operator signs up himself, with its first administrator. */
export function NewAccountPage() {
  const { goToList } = useNav()
  const [values, setValues] = useState(newAccountDefaults)
  const change = (typed: Partial<typeof values>) => setValues({ ...values, ...typed })

  usePageTitle(translate('Новый аккаунт'), translate('Регистрация автосервиса на контуре'))

  return (
    <Form send={() => apiClient.post<AccountListItem>('api/accounts', values)} onDone={() => goToList('accounts')}>
      <div className="grid gap-4 lg:grid-cols-2 lg:items-start">
        <Card>
          <CardTitle className="mb-4">{translate('Организация')}</CardTitle>
          <fieldset aria-label={translate('Организация')} className="flex min-w-0 flex-col gap-4">
            <AccountFields values={values} onChange={change} />
          </fieldset>
        </Card>
        <Card>
          <CardTitle>{translate('Администратор аккаунта')}</CardTitle>
          <p className="mb-4 text-xs text-muted">{translate('Создаётся автоматически при добавлении аккаунта')}</p>
          <fieldset aria-label={translate('Администратор аккаунта')} className="flex min-w-0 flex-col gap-4">
            <div className="grid gap-4 sm:grid-cols-2">
              <TextField
                required
                label={translate('Имя')}
                placeholder="Ольга"
                value={values.AdminFirstName}
                onChange={(AdminFirstName) => change({ AdminFirstName })}
              />
              <TextField
                required
                label={translate('Фамилия')}
                placeholder="Климова"
                value={values.AdminLastName}
                onChange={(AdminLastName) => change({ AdminLastName })}
              />
            </div>
            <TextField
              required
              type="email"
              label="Email"
              placeholder="admin@example.com"
              value={values.AdminEmail}
              onChange={(AdminEmail) => change({ AdminEmail })}
            />
            <TextField
              required
              type="password"
              autoComplete="new-password"
              label={translate('Пароль')}
              value={values.AdminPassword}
              onChange={(AdminPassword) => change({ AdminPassword })}
            />
          </fieldset>
        </Card>
      </div>
      <PageFormButtons backTo="/accounts" submitLabel={translate('Создать аккаунт')} />
    </Form>
  )
}
