import type { ClientSource } from '../../../records/clients'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { FieldGroup, FormField } from '../../ui/forms/FormField'
import { Select } from '../../ui/forms/inputs'
import type { ClientCommonFormValues } from './clientForm'
import { ClientTextField, type FormPart } from './ClientTextField'

/** The sources that may still be chosen; none while they can't be read. */
export function useClientSources(): ClientSource[] {
  const { data } = useLoaded<ClientSource[]>(`${useAccountPath()}/auto-service-client-sources`, '')
  return data?.filter((source) => source.IsActive) ?? []
}

interface ClientCommonFieldsProps extends FormPart<ClientCommonFormValues> {
  sources: ClientSource[]
  /** Stands in a dialog, among further fields. */
  inDialog?: boolean
}

export function ClientCommonFields({ sources, inDialog, ...form }: ClientCommonFieldsProps) {
  const { values, onChange } = form
  return (
    <FieldGroup>
      <ClientTextField {...form} name="phone" label={translate('Телефон')} placeholder="+7 (999) 123-45-67" type="tel" />
      <ClientTextField
        {...form}
        name="additionalPhone"
        label={inDialog ? translate('Доп. телефон') : translate('Дополнительный телефон')}
        placeholder="+7 (...) ..."
        type="tel"
      />
      <FormField label={translate('Источник')}>
        <Select value={values.sourceId} onChange={(event) => onChange({ ...values, sourceId: event.target.value })}>
          <option value="">{translate('— не указан —')}</option>
          {sources.map((source) => (
            <option key={source.Id} value={source.Id}>
              {source.Name}
            </option>
          ))}
        </Select>
      </FormField>
      <ClientTextField
        {...form}
        name="notes"
        label={translate('Примечания')}
        placeholder={translate('Любая дополнительная информация…')}
        rows={inDialog ? 2 : 3}
        className="sm:col-span-2"
      />
    </FieldGroup>
  )
}
