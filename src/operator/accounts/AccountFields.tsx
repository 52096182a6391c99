import type { NewAccountRequest } from '../../../records/operator'
import { translate } from '../../i18n/translate'
import { TextField } from '../../ui/forms/TextField'

type AccountCard = Record<keyof Pick<NewAccountRequest, 'Name' | 'Email' | 'Phone'>, string>

interface AccountFieldsProps {
  values: AccountCard
  onChange: (typed: Partial<AccountCard>) => void
}

/** How a shop is called and reached. */
export const AccountFields = ({ values, onChange }: AccountFieldsProps) => (
  <>
    <TextField
      required
      label={translate('Название')}
      placeholder={translate('ООО «Автосервис Плюс»')}
      value={values.Name}
      onChange={(Name) => onChange({ Name })}
    />
    <TextField required type="email" label="Email" placeholder="info@example.com" value={values.Email} onChange={(Email) => onChange({ Email })} />
    <TextField
      type="tel"
      label={translate('Телефон')}
      hint={translate('Необязательно')}
      placeholder="+7 900 000-00-00"
      value={values.Phone}
      onChange={(Phone) => onChange({ Phone })}
    />
  </>
)
