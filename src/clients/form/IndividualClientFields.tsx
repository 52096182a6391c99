import { translate } from '../../i18n/translate'
import { Kicker } from '../../ui/Card'
import { FieldGroup, FieldLine } from '../../ui/forms/FormField'
import type { IndividualFormValues, PassportFormValues } from './clientForm'
import { ClientTextField, type FormPart } from './ClientTextField'
import { PersonNameFields } from './PersonNameFields'

export function IndividualClientFields(form: FormPart<IndividualFormValues>) {
  const { values, onChange } = form
  return (
    <>
      <FieldGroup>
        <PersonNameFields {...form} />
      </FieldGroup>
      <Kicker className="mt-5 mb-4 border-t border-line pt-5">{translate('Паспортные данные')}</Kicker>
      <PassportFields values={values.passport} onChange={(passport) => onChange({ ...values, passport })} />
    </>
  )
}

function PassportFields(form: FormPart<PassportFormValues>) {
  return (
    <FieldGroup>
      <FieldLine>
        <ClientTextField {...form} name="series" label={translate('Серия')} size={4} placeholder="1234" inputMode="numeric" />
        <ClientTextField {...form} name="number" label={translate('Номер')} size={6} placeholder="567890" inputMode="numeric" />
        <ClientTextField {...form} name="issuedAt" label={translate('Дата выдачи')} type="date" />
        <ClientTextField {...form} name="divisionCode" label={translate('Код подразделения')} size={7} placeholder="123-456" />
      </FieldLine>
      <ClientTextField {...form} name="issuedBy" label={translate('Кем выдан')} placeholder="ОВД района ..." className="sm:col-span-2" />
    </FieldGroup>
  )
}
