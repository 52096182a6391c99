import { useState } from 'react'
import { useLoaded } from '../../core/useLoaded'
import { useDebouncedValue } from '../useDebouncedValue'
import { type Choice, CreatableCombobox } from './CreatableCombobox'

interface SearchedComboboxProps<Item extends { Id: string }> {
  /** The address at the back end that finds them by `search`. */
  list: string
  failureText: string
  toChoice: (item: Item) => Omit<Choice, 'id'>
  value: Item | null
  onChange: (chosen: Item | null) => void
  placeholder?: string
  /** Offers to choose none of them, in these words. */
  none?: string
}

/** Chooses one of many thousand records, which the server finds as one types. */
export function SearchedCombobox<Item extends { Id: string }>({
  list,
  failureText,
  toChoice,
  value,
  onChange,
  placeholder,
  none,
}: SearchedComboboxProps<Item>) {
  const [isOpened, setIsOpened] = useState(false)
  const [typed, setTyped] = useState('')
  const search = useDebouncedValue(typed.trim())
  const query = new URLSearchParams({ search, take: '50' })
  const { data, former, loading, error, reload } = useLoaded<Item[]>(isOpened ? `${list}?${query}` : null, failureText)
  const found = data ?? (loading ? former : null) ?? []
  const choices = found.map((item) => ({ id: item.Id, ...toChoice(item) }))

  return (
    <CreatableCombobox
      items={none && !search ? [{ id: 'none', label: none }, ...choices] : choices}
      value={value?.Id ?? ''}
      selectedLabel={value ? toChoice(value).label : undefined}
      onChange={(id) => onChange(found.find((item) => item.Id === id) ?? null)}
      onSearch={(text) => {
        setIsOpened(true)
        setTyped(text)
        // On opening: some may have been added since. After a search the whole list is asked for anyway.
        if (!text && !search) reload()
      }}
      searching={loading || search !== typed.trim()}
      searchError={error}
      placeholder={placeholder ?? none}
    />
  )
}
