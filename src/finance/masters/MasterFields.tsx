import type { Master } from '../../../records/finance'
import { translate } from '../../i18n/translate'
import { FieldGroup } from '../../ui/forms/FormField'
import { TextField } from '../../ui/forms/TextField'

export type MasterForm = Record<Exclude<keyof Master, 'Id'>, string>

export const emptyMasterForm: MasterForm = { FullName: '', Phone: '', PassportData: '', Notes: '' }

interface MasterFieldsProps {
  values: MasterForm
  onChange: (values: MasterForm) => void
  /** One below the other, with shorter hints. */
  inDialog?: boolean
}

export function MasterFields({ values, onChange, inDialog }: MasterFieldsProps) {
  const change = (typed: Partial<MasterForm>) => onChange({ ...values, ...typed })
  return (
    <FieldGroup className={inDialog ? 'sm:grid-cols-1' : ''}>
      <TextField
        autoFocus={inDialog}
        required
        label={translate('ФИО')}
        placeholder="Иванов Иван Иванович"
        value={values.FullName}
        onChange={(FullName) => change({ FullName })}
      />
      <TextField
        required
        type="tel"
        label={translate('Телефон')}
        placeholder="+7 (999) 123-45-67"
        value={values.Phone}
        onChange={(Phone) => change({ Phone })}
      />
      <TextField
        label={translate('Паспортные данные')}
        placeholder={inDialog ? translate('Серия, номер') : translate('Серия, номер, кем выдан…')}
        className="col-span-full"
        value={values.PassportData}
        onChange={(PassportData) => change({ PassportData })}
      />
      <TextField
        rows={inDialog ? 2 : 3}
        label={translate('Примечания')}
        placeholder={inDialog ? translate('Дополнительная информация') : translate('Дополнительная информация…')}
        className="col-span-full"
        value={values.Notes}
        onChange={(Notes) => change({ Notes })}
      />
    </FieldGroup>
  )
}
