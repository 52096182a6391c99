import { useState } from 'react'
import { type Choice, CreatableCombobox } from '../forms/CreatableCombobox'
import { LoadMoreSentinel } from './LoadMoreSentinel'
import { useInfiniteList } from './useInfiniteList'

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

/** Chooses one of many thousand records, which the server finds as one types and sends as one scrolls. */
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
  const [query, setQuery] = useState({ search: '' })
  const found = useInfiniteList<Item>(isOpened ? list : null, query, failureText)
  // After a failure the list still holds what was found before.
  const items = found.isStale && found.error ? [] : found.items
  const choices = items.map((item) => ({ id: item.Id, ...toChoice(item) }))

  return (
    <CreatableCombobox
      items={none && !query.search.trim() ? [{ id: 'none', label: none }, ...choices] : choices}
      value={value?.Id ?? ''}
      selectedLabel={value ? toChoice(value).label : undefined}
      onChange={(id) => onChange(items.find((item) => item.Id === id) ?? null)}
      onSearch={(search) => {
        setIsOpened(true)
        setQuery({ search })
        // On opening: some may have been added since. After a search the whole list is asked for anyway.
        if (!search && !query.search) found.reload()
      }}
      searching={found.isStale && !found.error}
      searchError={found.error}
      listEnd={<LoadMoreSentinel hasMore={found.hasMore} loading={found.loadingMore} onLoadMore={found.loadMore} />}
      placeholder={placeholder ?? none}
    />
  )
}
