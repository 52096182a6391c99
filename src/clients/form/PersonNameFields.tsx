import { translate } from '../../i18n/translate'
import type { PersonNameValues } from './clientForm'
import { ClientTextField, type FormPart } from './ClientTextField'

export function PersonNameFields<Values extends PersonNameValues>(form: FormPart<Values>) {
  const { lastName, firstName, hasOneName } = form.values
  return (
    <>
      <ClientTextField {...form} name="lastName" label={translate('Фамилия')} placeholder="Иванов" required={!hasOneName || !firstName} />
      <ClientTextField {...form} name="firstName" label={translate('Имя')} placeholder="Иван" required={!hasOneName || !lastName} />
      <ClientTextField {...form} name="middleName" label={translate('Отчество')} placeholder="Иванович" />
    </>
  )
}
