import { translate } from '../../i18n/translate'
import { TextField } from '../../ui/forms/TextField'

interface UserNames {
  LastName: string
  FirstName: string
  MiddleName: string
}

interface UserNameFieldsProps {
  values: UserNames
  onChange: (change: Partial<UserNames>) => void
}

export const UserNameFields = ({ values, onChange }: UserNameFieldsProps) => (
  <>
    <TextField required label={translate('Фамилия')} placeholder="Иванов" value={values.LastName} onChange={(LastName) => onChange({ LastName })} />
    <TextField required label={translate('Имя')} placeholder="Иван" value={values.FirstName} onChange={(FirstName) => onChange({ FirstName })} />
    <TextField
      label={translate('Отчество')}
      hint={translate('Необязательно')}
      placeholder="Иванович"
      value={values.MiddleName}
      onChange={(MiddleName) => onChange({ MiddleName })}
    />
  </>
)
