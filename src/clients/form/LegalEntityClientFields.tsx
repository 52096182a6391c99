import { Gender } from '../../../records/clients'
import { translate } from '../../i18n/translate'
import { FieldGroup, FormField } from '../../ui/forms/FormField'
import { Checkbox, Select } from '../../ui/forms/inputs'
import { BankAccountFields } from './BankAccountFields'
import type { LegalEntityFormValues } from './clientForm'
import { ClientTextField, type FormPart } from './ClientTextField'

/** One of the two names is enough; the gap is marked at the full one. */
export function LegalEntityClientFields(form: FormPart<LegalEntityFormValues>) {
  const { values, onChange } = form
  const isNameless = !values.organizationFullName.trim() && !values.organizationShortName.trim()
  return (
    <>
      <FieldGroup>
        <ClientTextField
          {...form}
          name="organizationFullName"
          label={translate('Полное название организации')}
          placeholder="Общество с ограниченной ответственностью «...»"
          hint={translate('Например: {example}', { example: 'Общество с ограниченной ответственностью «Ромашка»' })}
          required
          error={isNameless && translate('Обязательное поле')}
          className="sm:col-span-2"
        />
        <ClientTextField
          {...form}
          name="organizationShortName"
          label={translate('Краткое название')}
          placeholder="ООО «...»"
          hint={translate('Например: {example}', { example: 'ООО «Ромашка»' })}
        />
        <ClientTextField
          {...form}
          name="inn"
          label={translate('ИНН')}
          size={12}
          placeholder="7701234567"
          hint={translate('10 цифр для юр.лица')}
          // Only marked as required: some clients bring the number later.
          required
          error={false}
          inputMode="numeric"
        />
        <ClientTextField
          {...form}
          name="ogrn"
          label={translate('ОГРН')}
          size={15}
          placeholder="1027700000000"
          hint={translate('13 цифр')}
          inputMode="numeric"
        />
        <ClientTextField {...form} name="kpp" label={translate('КПП')} size={9} placeholder="770201001" hint={translate('9 цифр')} />
        <DirectorFields {...form} />
        <ClientTextField {...form} name="actsOnBasis" label={translate('Действует на основании')} placeholder="устава" />
        <ClientTextField
          {...form}
          name="legalAddress"
          label={translate('Юридический адрес')}
          placeholder="г. Москва, ул. ..."
          className="sm:col-span-2"
        />
        <BankAccountFields {...form} accountExample="40702810..." />
      </FieldGroup>
      <div className="mt-4">
        <Checkbox
          label={translate('Бюджетная организация')}
          checked={values.isBudgetOrganization}
          onChange={(event) => onChange({ ...values, isBudgetOrganization: event.target.checked })}
        />
      </div>
    </>
  )
}

function DirectorFields(form: FormPart<LegalEntityFormValues>) {
  const { values, onChange } = form
  const nameExample = 'Иванова Петра Владимировича'
  const positionExample = 'Генерального директора'
  return (
    <>
      <ClientTextField {...form} name="directorFullName" label={translate('ФИО руководителя')} placeholder="Иванов Пётр Владимирович" />
      <ClientTextField
        {...form}
        name="directorFullNameGenitive"
        label={translate('ФИО руководителя (в род. падеже)')}
        placeholder={nameExample}
        hint={translate('напр.: {example}', { example: nameExample })}
      />
      <ClientTextField {...form} name="directorPosition" label={translate('Должность руководителя')} placeholder="Генеральный директор" />
      <ClientTextField
        {...form}
        name="directorPositionGenitive"
        label={translate('Должность (в род. падеже)')}
        placeholder={positionExample}
        hint={translate('напр.: {example}', { example: positionExample })}
      />
      <FormField label={translate('Пол руководителя')}>
        <Select
          value={values.directorGender ?? ''}
          onChange={({ target }) =>
            onChange({ ...values, directorGender: Object.values(Gender).find((gender) => String(gender) === target.value) ?? null })
          }
        >
          <option value="">—</option>
          <option value={Gender.Male}>{translate('Мужской')}</option>
          <option value={Gender.Female}>{translate('Женский')}</option>
        </Select>
      </FormField>
    </>
  )
}
