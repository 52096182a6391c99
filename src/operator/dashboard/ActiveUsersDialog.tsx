import type { ActiveUserOfDay } from '../../../records/operator'
import { getAccountActiveUsers } from '../../core/api'
import { useLoaded } from '../../core/useLoaded'
import { formatDate } from '../../i18n/formatDate'
import { formatNumber } from '../../i18n/formatNumber'
import { perLocale } from '../../i18n/perLocale'
import { translate } from '../../i18n/translate'
import { Modal } from '../../ui/dialogs/Modal'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { Cell, HeaderCell, Row, Table } from '../../ui/lists/table'

const timeFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, { hour: '2-digit', minute: '2-digit' }))

interface ActiveUsersDialogProps {
  accountId: string
  day: string
  onClose: () => void
}

/** Who worked in the shop on a day. */
export function ActiveUsersDialog({ accountId, day, onClose }: ActiveUsersDialogProps) {
  const active = useLoaded(getAccountActiveUsers.path(accountId, day), translate('Ошибка сети'))
  return (
    <Modal open onClose={onClose} title={translate('Активные пользователи · {date}', { date: formatDate(day) })} size="lg">
      <LoadedContent of={active} skeleton={<Skeleton rows={3} />}>
        {({ Users }) => (Users.length === 0 ? <p>{translate('В этот день в аккаунте никто не работал.')}</p> : <UserTable users={Users} />)}
      </LoadedContent>
    </Modal>
  )
}

/** In a narrow dialog the figures stand below the name, each with its label. */
function UserTable({ users }: { users: ActiveUserOfDay[] }) {
  const labels = [translate('Изменений'), translate('Действий'), translate('Последняя активность')]
  const writeFigures = ({ ActionCount, EventCount, LastSeenAt }: ActiveUserOfDay) => [
    formatNumber(ActionCount),
    formatNumber(EventCount),
    timeFormat().format(new Date(LastSeenAt)),
  ]
  return (
    <div className="@container -mx-4 max-h-[60vh] overflow-y-auto sm:-mx-2">
      <Table className="@max-sm:block @max-sm:*:block">
        <thead className="sticky top-0 bg-surface shadow-[0_1px_var(--line)] @max-sm:hidden!">
          <tr>
            <HeaderCell>{translate('Пользователь')}</HeaderCell>
            {labels.map((label) => (
              <HeaderCell key={label} align="right">
                {label}
              </HeaderCell>
            ))}
          </tr>
        </thead>
        <tbody>
          {users.map((user) => (
            <Row key={user.UserId} className="@max-sm:flex @max-sm:flex-wrap @max-sm:gap-x-3 @max-sm:px-4 @max-sm:py-2 @max-sm:*:p-0">
              <Cell className="wrap-anywhere @max-sm:basis-full">
                {user.Name ?? user.Email ?? '—'}
                {user.Name && user.Email && (
                  <p className="text-xs text-muted">
                    <bdi>{user.Email}</bdi>
                  </p>
                )}
              </Cell>
              {writeFigures(user).map((figure, at) => (
                <Cell key={labels[at]} align="right" className="whitespace-nowrap">
                  <span className="text-xs text-muted @sm:hidden">{labels[at]}: </span>
                  {figure}
                </Cell>
              ))}
            </Row>
          ))}
        </tbody>
      </Table>
    </div>
  )
}
