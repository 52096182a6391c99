import { IconArrowLeft, IconArrowRight } from '@tabler/icons-react'
import { type ReactNode, useState } from 'react'
import { translate } from '../i18n/translate'
import { breakable } from '../i18n/withSoftHyphens'
import { Button } from '../ui/buttons/Button'
import { Kicker } from '../ui/Card'
import { announce } from '../ui/announce'
import { Skeleton } from '../ui/feedback/Skeleton'
import { chipClassName } from './chipClassName'

interface TransferRow<Id> {
  id: Id
  label: string
  /** How far down a tree it stands. */
  depth?: number
  /** A control at its end. */
  aside?: ReactNode
}

export interface TransferGroup<Id> {
  label?: string
  /** Its heading marks all of its rows. */
  isMarkedWhole?: boolean
  rows: TransferRow<Id>[]
}

interface TransferList<Id> {
  groups: TransferGroup<Id>[]
  /** Stands in place of the rows. */
  emptyText: string
}

interface TransferProps<Id> {
  available: TransferList<Id>
  assigned: TransferList<Id>
  /** These get the marked rows, in the order in which they were marked. */
  onAssign: (ids: Id[]) => void
  onRelease: (ids: Id[]) => void
  assignTitle?: string
  releaseTitle?: string
  /** Says beside each heading how many rows there are. */
  countsRows?: boolean
}

/** Two lists between which marked rows are moved: what can be assigned, and what is. */
export function Transfer<Id extends string | number>({
  available,
  assigned,
  onAssign,
  onRelease,
  assignTitle = translate('Назначить выбранные'),
  releaseTitle = translate('Снять выбранные'),
  countsRows = false,
}: TransferProps<Id>) {
  const [marked, setMarked] = useState<ReadonlySet<Id>>(new Set())
  const markedIn = ({ groups }: TransferList<Id>) => [...marked].filter((id) => groups.some(({ rows }) => rows.some((row) => row.id === id)))
  /** Marks them, or takes the mark from them where all have it. */
  const toggle = (ids: Id[]) => setMarked(new Set(ids.every((id) => marked.has(id)) ? [...marked].filter((id) => !ids.includes(id)) : [...marked, ...ids]))

  function move(ids: Id[], onMove: (ids: Id[]) => void, title: string) {
    // Rows of several groups may be called alike.
    const moved = [...available.groups, ...assigned.groups].flatMap((group) =>
      group.rows.filter(({ id }) => ids.includes(id)).map(({ label }) => [group.label, label].filter(Boolean).join(': ')),
    )
    announce(`${title}: ${moved.join(', ')}`)
    onMove(ids)
    setMarked(new Set([...marked].filter((id) => !ids.includes(id))))
  }

  const [toAssign, toRelease] = [markedIn(available), markedIn(assigned)]
  const column = { marked, onToggle: toggle, countsRows }
  return (
    <TransferLayout
      available={<TransferColumn title={translate('Доступно')} {...available} {...column} />}
      arrows={
        <>
          <Button size="icon" title={assignTitle} aria-label={assignTitle} disabled={toAssign.length === 0} onClick={() => move(toAssign, onAssign, translate('Назначено'))}>
            <IconArrowRight stroke={2} className={arrowClassName} />
          </Button>
          <Button size="icon" title={releaseTitle} aria-label={releaseTitle} disabled={toRelease.length === 0} onClick={() => move(toRelease, onRelease, translate('Доступно'))}>
            <IconArrowLeft stroke={2} className={arrowClassName} />
          </Button>
        </>
      }
      assigned={<TransferColumn title={translate('Назначено')} isAssigned {...assigned} {...column} />}
    />
  )
}

/** As high as the lists that will come. */
const columnSkeleton = <Skeleton rows={5} className="h-66 justify-between @xl:h-86" />

export const TransferSkeleton = () => (
  <TransferLayout
    available={columnSkeleton}
    arrows={[1, 2].map((button) => (
      <span key={button} className="size-control animate-pulse rounded-button bg-neutral-soft" />
    ))}
    assigned={columnSkeleton}
  />
)

/** Where there is no room side by side, the lists stand one below the other, and the arrows point that way. */
const TransferLayout = ({ available, arrows, assigned }: Record<'available' | 'arrows' | 'assigned', ReactNode>) => (
  <div className="@container">
    <div className="grid gap-3 @xl:grid-cols-[minmax(0,1fr)_auto_minmax(0,1fr)] @xl:items-center">
      {available}
      <div className="flex justify-center gap-2 @xl:flex-col">{arrows}</div>
      {assigned}
    </div>
  </div>
)
const arrowClassName = 'rotate-90 @xl:rotate-0 @xl:rtl:-scale-x-100'

interface TransferColumnProps<Id> extends TransferList<Id> {
  title: string
  isAssigned?: boolean
  marked: ReadonlySet<Id>
  onToggle: (ids: Id[]) => void
  countsRows: boolean
}

function TransferColumn<Id extends string | number>({ title, groups, emptyText, isAssigned = false, marked, onToggle, countsRows }: TransferColumnProps<Id>) {
  const count = groups.reduce((sum, { rows }) => sum + rows.length, 0)
  return (
    <section aria-label={title}>
      <Kicker>
        {title}
        {countsRows && count > 0 && <span className={`ms-2 ${isAssigned ? 'text-accent-ink' : ''}`}>{count}</span>}
      </Kicker>
      <div className="mt-2 flex h-60 flex-col gap-3 overflow-y-auto rounded-panel border border-line p-2 @xl:h-80">
        {count === 0 && <p className="m-auto px-4 text-center text-balance text-muted">{emptyText}</p>}
        {groups.map(({ label = '', isMarkedWhole, rows }) => (
          <div key={label}>
            {isMarkedWhole ? (
              <GroupHead label={label} ids={rows.map((row) => row.id)} isAssigned={isAssigned} marked={marked} onToggle={onToggle} />
            ) : (
              label && <p className="px-1 pb-1.5 text-xs text-muted">{label}</p>
            )}
            <ul aria-label={label || undefined} className={`flex flex-col gap-1.5 ${isMarkedWhole ? 'ms-4' : ''}`}>
              {rows.map((row) => (
                // The same right may be listed in two groups.
                <li key={`${row.id} ${row.label}`} className={`relative ${chipClassName(isAssigned, marked.has(row.id))}`}>
                  <button
                    type="button"
                    aria-pressed={marked.has(row.id)}
                    onClick={() => onToggle([row.id])}
                    // Narrower steps in a narrow list.
                    style={{ paddingInlineStart: row.depth && `min(${row.depth * 18}px, ${row.depth * 3}cqi)` }}
                    className="min-w-0 grow text-start wrap-anywhere after:absolute after:inset-0"
                  >
                    <span className="line-clamp-3">{breakable(row.label)}</span>
                  </button>
                  {row.aside && (
                    <fieldset aria-label={row.label} className="relative shrink-0">
                      {row.aside}
                    </fieldset>
                  )}
                </li>
              ))}
            </ul>
          </div>
        ))}
      </div>
    </section>
  )
}

interface GroupHeadProps<Id> extends Pick<TransferColumnProps<Id>, 'marked' | 'onToggle'> {
  label: string
  ids: Id[]
  isAssigned: boolean
}

function GroupHead<Id>({ label, ids, isAssigned, marked, onToggle }: GroupHeadProps<Id>) {
  const isMarked = ids.every((id) => marked.has(id))
  return (
    <button type="button" aria-pressed={isMarked} onClick={() => onToggle(ids)} className={`mb-1.5 justify-between font-semibold ${chipClassName(isAssigned, isMarked)}`}>
      {label}
      <span className="text-xs font-medium">{ids.length}</span>
    </button>
  )
}
