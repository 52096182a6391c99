import { translate } from '../../i18n/translate'
import { isBlank, type PersonNameValues } from './clientForm'
import { ClientTextField, type FormPart } from './ClientTextField'

export interface TypeFieldsProps<Values> extends FormPart<Values> {
  /** Marks the required fields that are empty. */
  showInvalid: boolean
}

export function PersonNameFields<Values extends PersonNameValues>({ showInvalid, ...form }: TypeFieldsProps<Values>) {
  const gap = (text: string) => showInvalid && isBlank(text) && translate('Обязательное поле')
  return (
    <>
      <ClientTextField
        {...form}
        name="lastName"
        label={translate('Фамилия')}
        placeholder="Иванов"
        required
        error={gap(form.values.lastName)}
      />
      <ClientTextField
        {...form}
        name="firstName"
        label={translate('Имя')}
        placeholder="Иван"
        required
        error={gap(form.values.firstName)}
      />
      <ClientTextField {...form} name="middleName" label={translate('Отчество')} placeholder="Иванович" />
    </>
  )
}
