import type { ComponentProps, ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { Spinner } from '../buttons/Button'
import { EmptyState } from '../feedback/EmptyState'
import { FoundCount } from '../feedback/FoundCount'
import { LoadMoreSentinel } from './LoadMoreSentinel'
import { useDrawnRows } from './useDrawnRows'

interface PickerListProps<Item> {
  /** What the search has found. */
  items: Item[]
  search: string
  /** Stands here when there is nothing to search in. */
  empty: ReactNode
  children: (item: Item) => ReactNode
}

/** The entries that a picker offers. They scroll below its search field. */
export function PickerList<Item>({ items, search, empty, children }: PickerListProps<Item>) {
  const { drawn, hasMore, drawMore } = useDrawnRows(items, search)
  const nothing = search ? <EmptyState title={translate('Ничего не найдено')} /> : empty
  return (
    <>
      <FoundCount count={search ? items.length : null} />
      {items.length === 0 ? (
        nothing
      ) : (
        <div className="min-h-0 overflow-y-auto">
          {drawn.map(children)}
          <LoadMoreSentinel hasMore={hasMore} loading={false} onLoadMore={drawMore} />
        </div>
      )}
    </>
  )
}

/** A press chooses it. To bar it for a while, use `aria-disabled`: a disabled one loses the focus. */
export const PickerRow = ({ loading, children, ...rest }: ComponentProps<'button'> & { loading?: boolean }) => (
  <button
    type="button"
    className="flex min-h-control w-full items-center justify-between gap-3 border-b border-line/70 px-3 py-2 text-start -outline-offset-2 last:border-0 hover:bg-page aria-disabled:pointer-events-none aria-disabled:opacity-50"
    {...rest}
  >
    {children}
    {loading && <Spinner />}
  </button>
)
