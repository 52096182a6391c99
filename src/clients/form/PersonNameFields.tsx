import { translate } from '../../i18n/translate'
import type { PersonNameValues } from './clientForm'
import { ClientTextField, type FormPart } from './ClientTextField'

export const PersonNameFields = <Values extends PersonNameValues>(form: FormPart<Values>) => (
  <>
    <ClientTextField {...form} name="lastName" label={translate('Фамилия')} placeholder="Иванов" required />
    <ClientTextField {...form} name="firstName" label={translate('Имя')} placeholder="Иван" required />
    <ClientTextField {...form} name="middleName" label={translate('Отчество')} placeholder="Иванович" />
  </>
)
