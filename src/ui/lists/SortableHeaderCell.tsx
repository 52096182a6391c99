import { IconArrowDown, IconArrowUp, IconSelector } from '@tabler/icons-react'
import { breakable } from '../../i18n/withSoftHyphens'
import { HeaderCell } from './table'

export type SortDirection = 'asc' | 'desc'

export interface SortHead<Key> {
  label: string
  lang?: string
  sortKey: Key
}

interface SortableHeaderCellProps<Key> extends SortHead<Key> {
  /** Of the further values that the cells show below the first one. */
  further?: SortHead<Key>[]
  /** The key that the list is sorted by. */
  current: Key
  dir: SortDirection
  onSort: (key: Key) => void
  align?: 'left' | 'right'
  className?: string
}

export function SortableHeaderCell<Key extends string>({ label, lang, sortKey, further = [], current, dir, onSort, ...cell }: SortableHeaderCellProps<Key>) {
  const heads = [{ label, lang, sortKey }, ...further]
  const isSorted = heads.some((head) => head.sortKey === current)
  return (
    <HeaderCell aria-sort={isSorted ? (dir === 'asc' ? 'ascending' : 'descending') : undefined} {...cell}>
      <div className={further.length > 0 ? 'flex flex-col items-start gap-0.5 py-1.5 touch:gap-7 touch:py-3.5' : 'contents'}>
        {heads.map((head) => (
          <SortButton key={head.sortKey} label={head.label} lang={head.lang} dir={head.sortKey === current ? dir : undefined} onClick={() => onSort(head.sortKey)} />
        ))}
      </div>
    </HeaderCell>
  )
}

interface SortButtonProps {
  label: string
  lang?: string
  /** Set while the list is sorted by it. */
  dir?: SortDirection
  onClick: () => void
}

const SortButton = ({ label, lang, dir, onClick }: SortButtonProps) => (
  <button
    type="button"
    lang={lang}
    onClick={onClick}
    className={`relative inline-flex items-center gap-0.5 rounded-small text-start font-semibold tracking-[inherit] uppercase hover:text-ink touch:after:absolute touch:after:-inset-3.5 ${dir ? 'text-ink' : ''}`}
  >
    {breakable(label, 8)}
    <SortArrow dir={dir} />
  </button>
)

function SortArrow({ dir }: Pick<SortButtonProps, 'dir'>) {
  if (!dir) return <IconSelector size={14} stroke={1.75} className="shrink-0 text-faint" />
  const Arrow = dir === 'asc' ? IconArrowUp : IconArrowDown
  return <Arrow size={14} className="shrink-0 text-accent-ink" />
}
