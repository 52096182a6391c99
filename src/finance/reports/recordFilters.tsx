import type { CatalogService } from '../../../records/catalogues'
import type { Master } from '../../../records/finance'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { FormField } from '../../ui/forms/FormField'
import { Select } from '../../ui/forms/inputs'

interface FilterProps {
  /** The chosen record's id; "" for all. */
  value: string
  onChange: (id: string) => void
}

/* What a report may be narrowed to. */

/** On phones each has a line of its own. */
export const filterWidth = 'w-full sm:w-auto sm:max-w-56 sm:grow sm:basis-36'

export const MasterFilter = (filter: FilterProps) => (
  <RecordFilter<Master> label={translate('Мастер')} list="auto-service-masters" nameOf={({ FullName }) => FullName} {...filter} />
)

export const ServiceFilter = (filter: FilterProps) => (
  <RecordFilter<CatalogService> label={translate('Услуга')} list="auto-service-services" nameOf={({ Name }) => Name} {...filter} />
)

interface RecordFilterProps<Item> extends FilterProps {
  label: string
  list: string
  nameOf: (item: Item) => string
}

function RecordFilter<Item extends { Id: string }>({ label, list, nameOf, value, onChange }: RecordFilterProps<Item>) {
  const { data } = useLoaded<Item[]>(`${useAccountPath()}/${list}`, '')
  return (
    <FormField label={label} className={filterWidth}>
      <Select value={value} onChange={({ target }) => onChange(target.value)}>
        <option value="">{translate('Все ‹мастера, автомобили›')}</option>
        {data?.map((item) => (
          <option key={item.Id} value={item.Id}>
            {nameOf(item)}
          </option>
        ))}
      </Select>
    </FormField>
  )
}
