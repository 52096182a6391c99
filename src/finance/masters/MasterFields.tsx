import type { Master } from '../../../records/finance'
import { translate } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { FieldGroup } from '../../ui/forms/FormField'
import { TextField } from '../../ui/forms/TextField'

export type MasterForm = Record<Exclude<keyof Master, 'Id'>, string>

interface MasterFieldsProps {
  values: MasterForm
  onChange: (values: MasterForm) => void
}

export function MasterFields({ values, onChange }: MasterFieldsProps) {
  const change = (typed: Partial<MasterForm>) => onChange({ ...values, ...typed })
  return (
    <Card className="flex flex-col gap-4">
      <CardTitle>{translate('Данные мастера')}</CardTitle>
      <FieldGroup>
        <TextField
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
          placeholder={translate('Серия, номер, кем выдан…')}
          className="sm:col-span-2"
          value={values.PassportData}
          onChange={(PassportData) => change({ PassportData })}
        />
        <TextField
          rows={3}
          label={translate('Примечания')}
          placeholder={translate('Дополнительная информация…')}
          className="sm:col-span-2"
          value={values.Notes}
          onChange={(Notes) => change({ Notes })}
        />
      </FieldGroup>
    </Card>
  )
}
