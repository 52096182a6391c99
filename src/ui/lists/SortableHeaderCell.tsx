import { IconArrowDown, IconArrowUp, IconSelector } from '@tabler/icons-react'
import { HeaderCell } from './table'

export type SortDirection = 'asc' | 'desc'

interface SortableHeaderCellProps<Key> {
  label: string
  sortKey: Key
  /** The key that the list is sorted by. */
  current: Key
  dir: SortDirection
  onSort: (key: Key) => void
  align?: 'left' | 'right'
  className?: string
}

export function SortableHeaderCell<Key extends string>({ label, sortKey, current, dir, onSort, ...cell }: SortableHeaderCellProps<Key>) {
  const isCurrent = sortKey === current
  const CurrentArrow = dir === 'asc' ? IconArrowUp : IconArrowDown
  return (
    <HeaderCell aria-sort={isCurrent ? (dir === 'asc' ? 'ascending' : 'descending') : undefined} {...cell}>
      <button
        type="button"
        onClick={() => onSort(sortKey)}
        className={`relative inline-flex items-center gap-0.5 rounded-small font-semibold tracking-[inherit] uppercase hover:text-ink touch:after:absolute touch:after:-inset-3.5 ${isCurrent ? 'text-ink' : ''}`}
      >
        {label}
        {isCurrent ? <CurrentArrow size={14} className="text-accent-ink" /> : <IconSelector size={14} stroke={1.75} className="text-faint" />}
      </button>
    </HeaderCell>
  )
}
