import { IconPencil } from '@tabler/icons-react'
import { Link } from 'react-router'
import type { AccountRole } from '../../../records/admin'
import { formatDate } from '../../i18n/formatDate'
import { translate, translatePlural } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { SettingsSectionLayout } from '../../shell/settings/SettingsSectionLayout'
import { useAccountPath } from '../../shell/useAccountPath'
import { useListView } from '../../shell/useListView'
import { Badge } from '../../ui/Badge'
import { LinkButton } from '../../ui/buttons/Button'
import { DeleteButton } from '../../ui/buttons/DeleteButton'
import { Card } from '../../ui/Card'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { ListFrame } from '../../ui/lists/ListFrame'
import { RecordList, type Sort } from '../../ui/lists/RecordList'
import { SearchField } from '../../ui/lists/SearchField'
import { searchRows } from '../../ui/lists/searchRows'
import { sortRows } from '../../ui/lists/sortRows'
import { useWholeList } from '../../ui/lists/useWholeList'

type SortKey = 'Name' | 'AccessRightsCount' | 'CreatedAt'
type RoleView = Sort<SortKey> & { search: string }

/** The sets of rights that the account gives its users. */
export function RolesPage() {
  const path = `${useAccountPath()}/roles`
  const { accountId } = useNav()
  const [view, changeView] = useListView<RoleView>({ search: '', sort: 'Name', dir: 'asc' })
  const roles = useWholeList(path, translate('Не удалось загрузить список ролей'), view, findRoles)

  usePageTitle(translate('Роли'), translate('Аккаунтные роли и права'))

  const actionsOf = (role: AccountRole) => (
    <span className="shrink-0 whitespace-nowrap">
      <Link to={`/accounts/${accountId}/roles/${role.Id}/edit`} title={translate('Редактировать')} aria-label={translate('Редактировать')} className="icon-button">
        <IconPencil />
      </Link>
      <DeleteButton
        title={translate('Удалить роль')}
        question={translate('Удалить роль «{name}»?', { name: role.Name })}
        path={`${path}/${role.Id}`}
        onDeleted={() => roles.remove(role.Id)}
      />
    </span>
  )

  return (
    <SettingsSectionLayout>
      <ListFrame
        list={roles}
        search={<SearchField value={view.search} onChange={(search) => changeView({ search })} placeholder={translate('Поиск по названию…')} />}
        actions={
          <LinkButton to={`/accounts/${accountId}/roles/new`} variant="primary">
            {translate('+ Добавить роль')}
          </LinkButton>
        }
        empty={<NoRoles isSearched={roles.total > 0} />}
      >
        <RecordList
          records={roles.items}
          sort={view}
          onSort={changeView}
          columns={[
            { label: translate('Название'), sort: 'Name', cell: (role) => <RoleLink role={role} className="hover:underline" /> },
            { label: translate('Прав'), sort: 'AccessRightsCount', width: 'w-32', cell: ({ AccessRights }) => <Badge tone={toneOf(AccessRights)}>{AccessRights.length}</Badge> },
            { label: translate('Создана'), sort: 'CreatedAt', width: 'w-40', cell: ({ CreatedAt }) => <bdi>{formatDate(CreatedAt)}</bdi> },
            { label: translate('Действия'), hidesLabel: true, align: 'right', width: 'w-24 touch:w-28', cell: actionsOf },
          ]}
          nameOf={({ Name }) => Name}
          card={(role) => (
            <Card className="relative flex items-baseline justify-between gap-2 p-3 hover:border-faint">
              <div className="flex min-w-0 flex-col gap-1.5">
                <RoleLink role={role} className="after:absolute after:inset-0" />
                <p className="flex flex-wrap items-baseline gap-x-3 gap-y-1.5 text-xs text-muted">
                  <Badge tone={toneOf(role.AccessRights)}>{translatePlural('{n} право|{n} права|{n} прав', role.AccessRights.length)}</Badge>
                  {translate('Создана: {date}', { date: formatDate(role.CreatedAt) })}
                </p>
              </div>
              {actionsOf(role)}
            </Card>
          )}
        />
      </ListFrame>
    </SettingsSectionLayout>
  )
}

const toneOf = (rights: AccountRole['AccessRights']) => (rights.length > 0 ? 'accent' : 'muted')

const findRoles = (roles: AccountRole[], view: RoleView) =>
  sortRows(searchRows(roles, view.search, ({ Name }) => [Name]), view, { AccessRightsCount: ({ AccessRights }) => AccessRights.length })

const RoleLink = ({ role, className = '' }: { role: AccountRole; className?: string }) => (
  <Link dir="auto" to={`/accounts/${useNav().accountId}/roles/${role.Id}/edit`} className={`line-clamp-2 font-semibold wrap-anywhere text-accent-ink ${className}`}>
    {role.Name}
  </Link>
)

const NoRoles = ({ isSearched }: { isSearched: boolean }) =>
  isSearched ? (
    <EmptyState title={translate('Ничего не найдено')} hint={translate('Попробуйте изменить запрос')} />
  ) : (
    <EmptyState title={translate('Ролей пока нет')} hint={translate('Создайте первую роль и выдайте ей права')} />
  )
