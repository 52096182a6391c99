import { type ReactNode, useMemo } from 'react'
import type { AccountListItem } from '../../../records/operator'
import { useLoaded } from '../../core/useLoaded'
import { currentLocale } from '../../i18n/languages'
import { markForTranslation, translate } from '../../i18n/translate'
import { DateInput } from '../../ui/forms/DateInput'
import { Select } from '../../ui/forms/inputs'
import { SearchField } from '../../ui/lists/SearchField'

export const noFilters = { search: '', method: '', role: '', status: '', from: '', to: '' }
export type ActivityFilterValues = typeof noFilters

/** By the filter's name; the empty value lets everything through. */
const activityFilterOptions = {
  method: [
    { value: '', label: markForTranslation('Все действия') },
    { value: 'POST', label: markForTranslation('Создание (POST)') },
    { value: 'PUT', label: markForTranslation('Изменение (PUT)') },
    { value: 'PATCH', label: markForTranslation('Изменение (PATCH)') },
    { value: 'DELETE', label: markForTranslation('Удаление (DELETE)') },
  ],
  role: [
    { value: '', label: markForTranslation('Все роли') },
    { value: 'AccountAdmin', label: markForTranslation('Администратор') },
    { value: 'Employee', label: markForTranslation('Сотрудник') },
    { value: 'SuperAdmin', label: markForTranslation('Суперадминистратор') },
  ],
  status: [
    { value: '', label: markForTranslation('Любой статус') },
    { value: '2xx', label: markForTranslation('Успешно (2xx)') },
    { value: '3xx', label: markForTranslation('Перенаправление (3xx)') },
    { value: '4xx', label: markForTranslation('Ошибка запроса (4xx)') },
    { value: '5xx', label: markForTranslation('Ошибка сервера (5xx)') },
  ],
}

interface ActivityFiltersProps {
  values: ActivityFilterValues
  onChange: (change: Partial<ActivityFilterValues>) => void
  /** It stands in the page's address. */
  accountId: string
  onAccountChange: (accountId: string) => void
}

export function ActivityFilters({ values, onChange, accountId, onAccountChange }: ActivityFiltersProps) {
  const choice = (filter: keyof typeof activityFilterOptions, label: string) => (
    <FilterSelect label={label} value={values[filter]} onChange={(value) => onChange({ [filter]: value })}>
      {activityFilterOptions[filter].map((option) => (
        <option key={option.value} value={option.value}>
          {translate(option.label)}
        </option>
      ))}
    </FilterSelect>
  )
  const day = (filter: 'from' | 'to', label: string) => (
    <DateInput
      compact
      title={label}
      aria-label={label}
      className="min-w-0 sm:w-36"
      value={values[filter]}
      onChange={({ target }) => onChange({ [filter]: target.value })}
    />
  )
  return (
    <>
      <SearchField value={values.search} onChange={(search) => onChange({ search })} placeholder={translate('Поиск по пути или email…')} />
      <div className="flex flex-wrap items-center gap-2">
        <AccountSelect accountId={accountId} onChange={onAccountChange} />
        {choice('method', translate('Действие'))}
        {choice('role', translate('Роль'))}
        {choice('status', translate('Статус'))}
        <span className="flex items-center gap-1.5 max-sm:w-full">
          {day('from', translate('С даты'))}—{day('to', translate('По дату'))}
        </span>
      </div>
    </>
  )
}

/** Without the list there is still the account that the address names. */
function AccountSelect({ accountId, onChange }: { accountId: string; onChange: (accountId: string) => void }) {
  const { data } = useLoaded<AccountListItem[]>('api/accounts', translate('Не удалось загрузить список аккаунтов'))
  // There may be thousands, and every key of the search draws the filters anew.
  const options = useMemo(() => {
    const { compare } = new Intl.Collator(currentLocale())
    const byName = (data ?? []).toSorted((a, b) => compare(a.Name, b.Name))
    return byName.map(({ Id, Name }) => (
      <option key={Id} value={Id}>
        {Name}
      </option>
    ))
  }, [data])
  return (
    <FilterSelect label={translate('Аккаунт')} value={accountId} onChange={onChange}>
      <option value="">{translate('Все аккаунты')}</option>
      {accountId && !data?.some(({ Id }) => Id === accountId) && <option value={accountId}>{accountId}</option>}
      {options}
    </FilterSelect>
  )
}

interface FilterSelectProps {
  label: string
  value: string
  onChange: (value: string) => void
  children: ReactNode
}

/** As wide as its choice, whatever else it offers. */
const FilterSelect = ({ label, value, onChange, children }: FilterSelectProps) => (
  <Select
    compact
    aria-label={label}
    value={value}
    onChange={({ target }) => onChange(target.value)}
    className="w-auto max-w-full max-sm:grow sm:max-w-64 [&>.field]:field-sizing-content"
  >
    {children}
  </Select>
)
