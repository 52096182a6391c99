import { IconPaperclip } from '@tabler/icons-react'
import { Link } from 'react-router'
import { type DevTaskListItem, DevTaskStatus, devTaskStatusLabels } from '../../records/devTasks'
import { formatDateTime } from '../i18n/formatDate'
import { translate } from '../i18n/translate'
import { breakable } from '../i18n/withSoftHyphens'
import { usePageTitle } from '../shell/PageHeaderProvider'
import { useListView } from '../shell/useListView'
import { Card } from '../ui/Card'
import { EmptyState } from '../ui/feedback/EmptyState'
import { Select } from '../ui/forms/inputs'
import { ListFrame } from '../ui/lists/ListFrame'
import { RecordList, type Sort } from '../ui/lists/RecordList'
import { SearchField } from '../ui/lists/SearchField'
import { searchRows } from '../ui/lists/searchRows'
import { sortRows } from '../ui/lists/sortRows'
import { useWholeList } from '../ui/lists/useWholeList'
import { NoValue } from '../ui/NoValue'
import { DevTaskStatusBadge } from './DevTaskStatusBadge'

type DevTasksView = Sort<'CreatedAt' | 'CompletedAt' | 'Status' | 'AccountName'> & { search: string; status: DevTaskStatus | null }

/** The tasks of all shops' users, for the operator. */
export function DevTasksPage() {
  const [view, changeView] = useListView<DevTasksView>({ search: '', status: null, sort: 'CreatedAt', dir: 'desc' })
  const tasks = useWholeList<DevTaskListItem, DevTasksView>('api/dev-tasks', translate('Не удалось загрузить список'), view, findDevTasks)

  usePageTitle(translate('Доработки'), translate('Заявки на улучшения от пользователей'))

  return (
    <ListFrame
      list={tasks}
      search={
        <SearchField value={view.search} onChange={(search) => changeView({ search })} placeholder={translate('Поиск по заголовку, email, аккаунту…')} />
      }
      actions={<StatusFilter status={view.status} onChange={(status) => changeView({ status })} />}
      empty={<NoTasks isFiltered={tasks.all.length > 0} />}
    >
      <RecordList
        records={tasks.items}
        sort={view}
        // A column is first sorted downwards: the newest tasks and the latest done matter most.
        onSort={({ sort }) => changeView({ sort, dir: sort === view.sort && view.dir === 'desc' ? 'asc' : 'desc' })}
        columns={[
          {
            label: translate('Заголовок'),
            cell: (task) => (
              <>
                <TaskLink task={task} />
                {task.HasAttachment && (
                  <p className="flex items-center gap-1 text-xs text-muted">
                    <IconPaperclip size={14} stroke={1.75} aria-hidden />
                    {translate('файл')}
                  </p>
                )}
              </>
            ),
          },
          { label: translate('Аккаунт'), sort: 'AccountName', width: 'w-[15%]', className: 'wrap-anywhere', cell: ({ AccountName }) => AccountName ?? <NoValue /> },
          { label: 'Email', lang: 'en', width: 'w-[20%]', className: 'wrap-anywhere text-muted', cell: ({ UserEmail }) => <bdi>{UserEmail}</bdi> },
          { label: translate('Статус'), sort: 'Status', width: 'w-[11em]', cell: ({ Status }) => <DevTaskStatusBadge status={Status} /> },
          { label: translate('Создана'), sort: 'CreatedAt', width: 'w-[13em]', cell: ({ CreatedAt }) => <bdi>{formatDateTime(CreatedAt)}</bdi> },
          { label: translate('Завершена'), sort: 'CompletedAt', width: 'w-[13em]', cell: ({ CompletedAt }) => <bdi>{formatMoment(CompletedAt)}</bdi> },
        ]}
        card={(task) => (
          <Card className="relative p-3 hover:border-faint">
            <div className="title-line">
              <div>
                <TaskLink task={task} className="after:absolute after:inset-0" />
                {task.HasAttachment && <IconPaperclip size={16} stroke={1.75} aria-label={translate('Вложение')} className="ms-1.5 inline text-muted" />}
              </div>
              <DevTaskStatusBadge status={task.Status} />
            </div>
            <p className="text-xs wrap-anywhere text-muted">{[task.AccountName, task.UserEmail].filter(Boolean).join(' · ')}</p>
            <div className="mt-2 flex flex-wrap justify-between gap-x-3 border-t border-line pt-2 text-xs text-muted">
              <span>{translate('Создана: {date}', { date: formatDateTime(task.CreatedAt) })}</span>
              <span>{translate('Завершена: {date}', { date: formatMoment(task.CompletedAt) })}</span>
            </div>
          </Card>
        )}
      />
    </ListFrame>
  )
}

export function findDevTasks(tasks: DevTaskListItem[], { status, ...view }: DevTasksView) {
  const filtered = tasks.filter((task) => status === null || task.Status === status)
  return sortRows(searchRows(filtered, view.search, ({ Title, UserEmail, AccountName }) => [Title, UserEmail, AccountName]), view, {})
}

const formatMoment = (moment: string | null) => (moment ? formatDateTime(moment) : '—')

const TaskLink = ({ task: { Id, Title }, className = '' }: { task: DevTaskListItem; className?: string }) => (
  <Link to={`/dev-tasks/${Id}`} className={`font-semibold wrap-anywhere text-accent-ink hover:underline ${className}`}>
    {breakable(Title)}
  </Link>
)

const StatusFilter = ({ status, onChange }: { status: DevTaskStatus | null; onChange: (status: DevTaskStatus | null) => void }) => (
  <Select
    aria-label={translate('Статус')}
    value={status ?? 'all'}
    onChange={({ target }) => onChange(Object.values(DevTaskStatus).find((each) => String(each) === target.value) ?? null)}
    className="sm:w-56"
  >
    <option value="all">{translate('Все статусы')}</option>
    {Object.values(DevTaskStatus).map((each) => (
      <option key={each} value={each}>
        {translate(devTaskStatusLabels[each])}
      </option>
    ))}
  </Select>
)

const NoTasks = ({ isFiltered }: { isFiltered: boolean }) =>
  isFiltered ? (
    <EmptyState title={translate('Ничего не найдено')} hint={translate('Попробуйте изменить поиск или фильтр статуса')} />
  ) : (
    <EmptyState title={translate('Доработок пока нет')} hint={translate('Заявки появятся здесь, как только их пришлют пользователи')} />
  )
