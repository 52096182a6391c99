import type { CountOfKey } from '../../../records/operator'
import { formatNumber } from '../../i18n/formatNumber'
import { Card, CardTitle } from '../../ui/Card'
import { mergeByLabel } from './mergeByLabel'

interface TopListProps {
  title: string
  counts: CountOfKey[]
  labelOf: (key: string) => string
  emptyText: string
}

/** What was used most, each with a bar beneath. */
export function TopList({ title, counts, labelOf, emptyText }: TopListProps) {
  const rows = mergeByLabel(counts, labelOf)
  const most = rows[0]?.count ?? 0
  return (
    <Card>
      <CardTitle className="mb-3">{title}</CardTitle>
      {rows.length === 0 && <p className="text-muted">{emptyText}</p>}
      <ul className="flex flex-col gap-2.5">
        {rows.map(({ label, count, keys }) => (
          <li key={label} title={keys.join('\n')}>
            <div className="flex justify-between gap-3">
              <span dir="auto" className="min-w-0 wrap-break-word">{label}</span>
              <span className="font-semibold">{formatNumber(count)}</span>
            </div>
            <div className="mt-1 h-1 rounded-full bg-neutral-soft">
              <div className="h-full rounded-full bg-accent" style={{ width: `${most && Math.round((count / most) * 100)}%` }} />
            </div>
          </li>
        ))}
      </ul>
    </Card>
  )
}
