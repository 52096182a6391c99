import { translate } from '../../i18n/translate'
import { FieldGroup } from '../../ui/forms/FormField'
import { BankAccountFields } from './BankAccountFields'
import type { IndividualEntrepreneurFormValues } from './clientForm'
import { ClientTextField, type FormPart } from './ClientTextField'
import { PersonNameFields } from './PersonNameFields'

export function IndividualEntrepreneurFields(form: FormPart<IndividualEntrepreneurFormValues>) {
  const nameExample = 'Иванова Ивана Ивановича'
  return (
    <FieldGroup>
      <PersonNameFields {...form} />
      <ClientTextField
        {...form}
        name="fullNameGenitive"
        label={translate('ФИО (в род. падеже)')}
        placeholder={nameExample}
        hint={translate('напр.: {example}', { example: nameExample })}
      />
      <ClientTextField
        {...form}
        name="inn"
        label={translate('ИНН')}
        size={12}
        placeholder="770100000000"
        hint={translate('12 цифр для ИП')}
        // Only marked as required: some clients bring the number later.
        required
        error={false}
        inputMode="numeric"
      />
      <ClientTextField
        {...form}
        name="ogrnip"
        label={translate('ОГРНИП')}
        size={15}
        placeholder="312774600000000"
        hint={translate('15 цифр')}
        inputMode="numeric"
      />
      <ClientTextField
        {...form}
        name="actsOnBasis"
        label={translate('Действует на основании')}
        placeholder="свидетельства о государственной регистрации"
      />
      <ClientTextField
        {...form}
        name="legalAddress"
        label={translate('Адрес регистрации')}
        placeholder="г. ..., ул. ..."
        className="sm:col-span-2"
      />
      <BankAccountFields {...form} accountExample="40802810..." />
    </FieldGroup>
  )
}
