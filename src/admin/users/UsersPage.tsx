import { IconArrowLeft, IconPencil } from '@tabler/icons-react'
import { Link } from 'react-router'
import type { User } from '../../../records/admin'
import { useAuth } from '../../core/AuthProvider'
import { outcomeOf } from '../../core/outcomeOf'
import { formatDate } from '../../i18n/formatDate'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { SettingsSectionLayout } from '../../shell/settings/SettingsSectionLayout'
import { useListView } from '../../shell/useListView'
import { ActiveTogglePill } from '../../ui/buttons/ActiveTogglePill'
import { LinkButton } from '../../ui/buttons/Button'
import { useActiveToggle } from '../../ui/buttons/useActiveToggle'
import { Card } from '../../ui/Card'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { Select } from '../../ui/forms/inputs'
import { type ActiveChoice, ActiveFilter } from '../../ui/lists/ActiveFilter'
import { ListFrame } from '../../ui/lists/ListFrame'
import { RecordList, type Sort } from '../../ui/lists/RecordList'
import { SearchField } from '../../ui/lists/SearchField'
import { searchRows } from '../../ui/lists/searchRows'
import { sortRows } from '../../ui/lists/sortRows'
import { useWholeList } from '../../ui/lists/useWholeList'
import { NoValue } from '../../ui/NoValue'
import { useTeamPath } from '../useTeamPath'
import { RoleBadge } from './RoleBadge'
import { switchUser } from './saveUser'
import { userFullName } from './userFullName'

type SortKey = 'FullName' | 'Email' | 'Role' | 'IsActive' | 'CreatedAt' | 'LastLoginAt'
export type UserView = Sort<SortKey> & { search: string; role: 'all' | 'AccountAdmin' | 'Employee'; status: ActiveChoice }

/** Who may sign in to the account. */
export function UsersPage() {
  const { accountId } = useNav()
  const [view, changeView] = useListView<UserView>({ search: '', role: 'all', status: 'all', sort: 'FullName', dir: 'asc' })
  const users = useWholeList(useTeamPath('users'), translate('Не удалось загрузить список пользователей'), view, findUsers)
  const { isToggling, toggle } = useActiveToggle(users.change, saveStatus, (reason) => alert(reason))

  usePageTitle(translate('Пользователи'), translate('Учётные записи аккаунта'))

  const statusOf = (user: User) => <ActiveTogglePill active={user.IsActive} toggling={isToggling(user)} onClick={() => void toggle(user)} />

  return (
    <SettingsSectionLayout>
      <ListFrame
        list={users}
        filters={<UserFilters view={view} onChange={changeView} />}
        search={<SearchField value={view.search} onChange={(search) => changeView({ search })} placeholder={translate('Поиск по ФИО, email…')} />}
        actions={
          <LinkButton to={`/accounts/${accountId}/users/new`} variant="primary">
            {translate('+ Добавить пользователя')}
          </LinkButton>
        }
        empty={<NoUsers isFiltered={users.total > 0} />}
      >
        <RecordList
          records={users.items}
          sort={view}
          onSort={changeView}
          leastWidth={68}
          columns={[
            { label: translate('ФИО'), sort: 'FullName', width: 'w-[21%]', cell: (user) => <UserLink user={user} className="hover:underline" /> },
            { label: 'Email', lang: 'en', sort: 'Email', cell: ({ Email }) => <bdi className="line-clamp-3 wrap-anywhere">{Email}</bdi> },
            { label: translate('Роль'), sort: 'Role', width: 'w-30', cell: ({ Role }) => <RoleBadge role={Role} /> },
            { label: translate('Статус'), sort: 'IsActive', width: 'w-40', cell: statusOf },
            { label: translate('Создан'), sort: 'CreatedAt', width: 'w-28', cell: ({ CreatedAt }) => <bdi>{formatDate(CreatedAt)}</bdi> },
            { label: translate('Вход'), sort: 'LastLoginAt', width: 'w-28', cell: ({ LastLoginAt }) => (LastLoginAt ? <bdi>{formatDate(LastLoginAt)}</bdi> : <NoValue />) },
            { label: translate('Действия'), hidesLabel: true, align: 'right', width: 'w-16', cell: (user) => <EditLink user={user} /> },
          ]}
          nameOf={userFullName}
          card={(user) => (
            <Card className="relative flex flex-col gap-2 p-3 hover:border-faint">
              <div>
                <div className="flex items-baseline justify-between gap-2">
                  <UserLink user={user} className="after:absolute after:inset-0" />
                  <EditLink user={user} />
                </div>
                <p className="line-clamp-3 wrap-anywhere text-muted">
                  <bdi>{user.Email}</bdi>
                </p>
              </div>
              <div className="flex flex-wrap items-baseline gap-2">
                <RoleBadge role={user.Role} />
                {statusOf(user)}
              </div>
              <p className="flex flex-wrap gap-x-4 text-xs text-muted">
                <span>{translate('Создан: {date}', { date: formatDate(user.CreatedAt) })}</span>
                <span>{translate('Вход: {date}', { date: user.LastLoginAt ? formatDate(user.LastLoginAt) : '—' })}</span>
              </p>
            </Card>
          )}
        />
      </ListFrame>
    </SettingsSectionLayout>
  )
}

const saveStatus = (user: User) =>
  outcomeOf(switchUser(user), translate('Не удалось изменить статус пользователя. Проверьте интернет и попробуйте ещё раз.'))

export function findUsers(users: User[], { role, status, ...view }: UserView) {
  const filtered = users.filter((user) => (status === 'all' || user.IsActive === (status === 'active')) && (role === 'all' || user.Role === role))
  const found = searchRows(filtered, view.search, (user) => [userFullName(user), user.Email])
  return sortRows(found, view, { FullName: userFullName, Role: ({ Role }) => Role === 'AccountAdmin' })
}

interface UserFiltersProps {
  view: UserView
  onChange: (change: Partial<UserView>) => void
}

function UserFilters({ view, onChange }: UserFiltersProps) {
  const { isSuperAdmin } = useAuth()
  return (
    <div className="flex flex-wrap items-center gap-2">
      {isSuperAdmin && (
        <LinkButton to="/accounts" size="sm" className="max-sm:basis-full">
          <IconArrowLeft stroke={2} className="rtl:-scale-x-100" />
          {translate('Аккаунты')}
        </LinkButton>
      )}
      <Select
        compact
        aria-label={translate('Роль')}
        value={view.role}
        onChange={({ target }) => onChange({ role: target.value as UserView['role'] })}
        className="w-auto grow max-sm:[&>.field]:field-sizing-content"
      >
        <option value="all">{translate('Все роли')}</option>
        <option value="AccountAdmin">{translate('Администраторы')}</option>
        <option value="Employee">{translate('Сотрудники')}</option>
      </Select>
      <ActiveFilter value={view.status} onChange={(status) => onChange({ status })} className="w-auto grow max-sm:[&>.field]:field-sizing-content" />
    </div>
  )
}

const useEditorPath = (user: User) => `/accounts/${useNav().accountId}/users/${user.Id}/edit`

const UserLink = ({ user, className = '' }: { user: User; className?: string }) => (
  <Link dir="auto" to={useEditorPath(user)} className={`line-clamp-2 font-semibold wrap-anywhere text-accent-ink ${className}`}>
    {userFullName(user) || '—'}
  </Link>
)

const EditLink = ({ user }: { user: User }) => (
  <Link to={useEditorPath(user)} title={translate('Редактировать')} aria-label={translate('Редактировать')} className="icon-button">
    <IconPencil />
  </Link>
)

const NoUsers = ({ isFiltered }: { isFiltered: boolean }) =>
  isFiltered ? (
    <EmptyState title={translate('Ничего не найдено')} hint={translate('Попробуйте изменить фильтры')} />
  ) : (
    <EmptyState title={translate('Пользователи не найдены')} hint={translate('В этом аккаунте нет пользователей')} />
  )
