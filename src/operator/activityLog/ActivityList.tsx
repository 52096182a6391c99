import type { ActivityLogEntry } from '../../../records/operator'
import { translate } from '../../i18n/translate'
import { breakable } from '../../i18n/withSoftHyphens'
import { Card } from '../../ui/Card'
import { RecordList, type Sort } from '../../ui/lists/RecordList'
import { NoValue } from '../../ui/NoValue'
import { activitySectionLabel, statusCodeClass } from './activityLabels'
import { ActivityActionBadge, ActivityOriginCell, ActivityPath, ActivityUserCell } from './activityCells'
import { formatActivityDateTime } from './formatActivityDateTime'

export type ActivitySortKey = 'CreatedAt' | 'UserEmail' | 'Method' | 'Path' | 'StatusCode' | 'DurationMs'

interface ActivityListProps {
  entries: ActivityLogEntry[]
  sort: Sort<ActivitySortKey>
  onSort: (sort: Sort<ActivitySortKey>) => void
  onOpen: (entry: ActivityLogEntry) => void
}

export const ActivityList = ({ entries, sort, onSort, onOpen }: ActivityListProps) => (
  <RecordList
    records={entries}
    sort={sort}
    // The newest, the slowest and the worst come first.
    onSort={({ sort: key }) => onSort({ sort: key, dir: key === sort.sort && sort.dir === 'desc' ? 'asc' : 'desc' })}
    onOpen={onOpen}
    leastWidth={74}
    columns={[
      {
        label: translate('Дата и время'),
        sort: 'CreatedAt',
        width: 'w-[13em]',
        cell: (entry) => (
          <button type="button" onClick={() => onOpen(entry)} className="font-semibold text-accent-ink hover:underline">
            <bdi>{formatActivityDateTime(entry.CreatedAt)}</bdi>
          </button>
        ),
      },
      { label: translate('Аккаунт'), width: 'w-[9%]', className: 'wrap-anywhere', cell: ({ AccountName }) => AccountName ?? <NoValue /> },
      { label: translate('Пользователь'), sort: 'UserEmail', width: 'w-[14%]', cell: (entry) => <ActivityUserCell entry={entry} /> },
      { label: translate('Действие'), sort: 'Method', width: 'w-[11.75em]', cell: (entry) => <ActivityActionBadge entry={entry} /> },
      { label: translate('Раздел'), width: 'w-[10em]', className: 'wrap-anywhere', cell: (entry) => breakable(sectionOf(entry)) },
      { label: translate('Путь'), sort: 'Path', cell: (entry) => <ActivityPath entry={entry} /> },
      {
        label: translate('Статус'),
        sort: 'StatusCode',
        width: 'w-[7.5em]',
        cell: ({ StatusCode }) => <span className={statusCodeClass(StatusCode)}>{StatusCode}</span>,
      },
      { label: translate('Откуда'), width: 'w-[9.5em]', cell: (entry) => <ActivityOriginCell entry={entry} className="flex flex-col" /> },
      { label: translate('мс'), sort: 'DurationMs', align: 'right', width: 'w-[5.5em]', cell: ({ DurationMs }) => DurationMs },
    ]}
    card={(entry) => (
      <Card className="relative flex flex-col gap-2 p-3 hover:border-faint">
        <div className="flex items-baseline justify-between gap-3">
          <ActivityActionBadge entry={entry} />
          <span className={statusCodeClass(entry.StatusCode)}>{entry.StatusCode}</span>
        </div>
        <div>
          <button type="button" onClick={() => onOpen(entry)} className="text-start font-semibold wrap-anywhere after:absolute after:inset-0 after:rounded-panel">
            {sectionOf(entry)}
          </button>
          <ActivityPath entry={entry} />
        </div>
        <ActivityUserCell entry={entry} />
        <div className="flex flex-wrap gap-x-3 border-t border-line pt-2 text-xs text-muted">
          <bdi>{formatActivityDateTime(entry.CreatedAt)}</bdi>
          {entry.AccountName}
          <ActivityOriginCell entry={entry} className="flex flex-wrap gap-x-2" />
        </div>
      </Card>
    )}
  />
)

export const sectionOf = ({ Route, Path }: ActivityLogEntry) => activitySectionLabel(Route ?? Path)
