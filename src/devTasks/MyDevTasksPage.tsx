import { IconPaperclip } from '@tabler/icons-react'
import { useState } from 'react'
import { type DevTask, DevTaskStatus } from '../../records/devTasks'
import { formatDateTime } from '../i18n/formatDate'
import { translate } from '../i18n/translate'
import { breakable } from '../i18n/withSoftHyphens'
import { useDevTask } from '../shell/devTask/DevTaskProvider'
import { usePageTitle } from '../shell/PageHeaderProvider'
import { useListView } from '../shell/useListView'
import { Button } from '../ui/buttons/Button'
import { Card, Kicker } from '../ui/Card'
import { EmptyState } from '../ui/feedback/EmptyState'
import { ListFrame } from '../ui/lists/ListFrame'
import { RecordList } from '../ui/lists/RecordList'
import { SearchField } from '../ui/lists/SearchField'
import { searchRows } from '../ui/lists/searchRows'
import { useWholeList } from '../ui/lists/useWholeList'
import { NoValue } from '../ui/NoValue'
import { DevTaskComments } from './DevTaskComments'
import { DevTaskStatusBadge } from './DevTaskStatusBadge'
import { RejectionNotice } from './RejectionNotice'

type MyTasksView = { search: string }

/** What the user has asked for, and what becomes of it. */
export function MyDevTasksPage() {
  const { openDialog, filedCount } = useDevTask()
  const [view, changeView] = useListView<MyTasksView>({ search: '' })
  const tasks = useWholeList<DevTask, MyTasksView>('api/dev-tasks/my', translate('Не удалось загрузить список'), view, findMyTasks, {
    version: String(filedCount),
  })
  const [expandedId, setExpandedId] = useState<string | null>(null)
  const isExpanded = ({ Id }: DevTask) => Id === expandedId
  const toggle = (task: DevTask) => setExpandedId(isExpanded(task) ? null : task.Id)

  usePageTitle(translate('Мои доработки'), translate('Заявки, которые вы предложили'))

  return (
    <ListFrame
      list={tasks}
      search={<SearchField value={view.search} onChange={(search) => changeView({ search })} placeholder={translate('Поиск по заголовку…')} />}
      actions={
        <Button variant="primary" onClick={openDialog}>
          {translate('+ Создать доработку')}
        </Button>
      }
      empty={<NoTasks isFiltered={tasks.all.length > 0} onCreate={openDialog} />}
    >
      <RecordList
        records={tasks.items}
        onOpen={toggle}
        rowClassName={(task) => (isExpanded(task) ? 'bg-page' : '')}
        details={(task) => isExpanded(task) && <TaskDetails task={task} />}
        columns={[
          {
            label: translate('Заголовок'),
            cell: (task) => (
              <button type="button" aria-expanded={isExpanded(task)} onClick={() => toggle(task)} className="max-w-full text-start align-top font-medium wrap-anywhere">
                <TaskTitle task={task} />
              </button>
            ),
          },
          { label: translate('Статус'), width: 'w-[11em]', cell: ({ Status }) => <DevTaskStatusBadge status={Status} /> },
          { label: translate('Создана'), width: 'w-[13em]', className: 'text-muted', cell: ({ CreatedAt }) => <bdi>{formatDateTime(CreatedAt)}</bdi> },
          {
            label: translate('Завершена'),
            width: 'w-[13em]',
            className: 'text-muted',
            cell: ({ CompletedAt }) => (CompletedAt ? <bdi>{formatDateTime(CompletedAt)}</bdi> : <NoValue />),
          },
        ]}
        card={(task) => (
          <Card className="p-3">
            <button type="button" aria-expanded={isExpanded(task)} onClick={() => toggle(task)} className="w-full text-start">
              <span className="title-line">
                <span className="font-medium wrap-anywhere">
                  <TaskTitle task={task} />
                </span>
                <DevTaskStatusBadge status={task.Status} />
              </span>
              <span className="mt-1 flex flex-wrap gap-x-3 text-xs text-muted">
                <span>{translate('Создана: {date}', { date: formatDateTime(task.CreatedAt) })}</span>
                {task.CompletedAt && <span>{translate('Завершена: {date}', { date: formatDateTime(task.CompletedAt) })}</span>}
              </span>
            </button>
            {isExpanded(task) && (
              <div className="mt-3 border-t border-line pt-3">
                <TaskDetails task={task} />
              </div>
            )}
          </Card>
        )}
      />
    </ListFrame>
  )
}

export const findMyTasks = (tasks: DevTask[], { search }: MyTasksView) => searchRows(tasks, search, ({ Title }) => [Title])

const TaskTitle = ({ task: { Title, HasAttachment } }: { task: DevTask }) => (
  <>
    {breakable(Title)}
    {HasAttachment && <IconPaperclip size={16} stroke={1.75} aria-label={translate('Вложение')} className="ms-1.5 inline text-muted" />}
  </>
)

const TaskDetails = ({ task: { Id, Description, Status, RejectionComment } }: { task: DevTask }) => (
  <div className="flex max-w-[48rem] flex-col gap-4">
    {Description && (
      <div>
        <Kicker>{translate('Описание')}</Kicker>
        <p className="mt-1 wrap-anywhere whitespace-pre-line">{Description}</p>
      </div>
    )}
    {Status === DevTaskStatus.Refused && RejectionComment && <RejectionNotice reason={RejectionComment} />}
    <DevTaskComments taskId={Id} />
  </div>
)

const NoTasks = ({ isFiltered, onCreate }: { isFiltered: boolean; onCreate: () => void }) =>
  isFiltered ? (
    <EmptyState title={translate('Ничего не найдено')} hint={translate('Попробуйте изменить поиск')} />
  ) : (
    <EmptyState
      title={translate('У вас пока нет доработок')}
      hint={translate('Расскажите, чего не хватает в системе — заявка попадёт к разработчикам')}
      action={
        <Button variant="primary" size="sm" onClick={onCreate}>
          {translate('+ Создать доработку')}
        </Button>
      }
    />
  )
