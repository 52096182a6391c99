import { useState } from 'react'
import type { AccountListItem } from '../../../records/operator'
import { takeNotice } from '../../core/notices'
import { currentLocale } from '../../i18n/languages'
import { translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { SettingsSectionLayout } from '../../shell/settings/SettingsSectionLayout'
import { useListView } from '../../shell/useListView'
import { LinkButton } from '../../ui/buttons/Button'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { ErrorBox } from '../../ui/feedback/ErrorBox'
import { SegmentedControl } from '../../ui/forms/SegmentedControl'
import { type ActiveChoice, ActiveFilter } from '../../ui/lists/ActiveFilter'
import { ListFrame } from '../../ui/lists/ListFrame'
import type { Sort } from '../../ui/lists/RecordList'
import { SearchField } from '../../ui/lists/SearchField'
import { searchRows } from '../../ui/lists/searchRows'
import { sortRows } from '../../ui/lists/sortRows'
import { useWholeList } from '../../ui/lists/useWholeList'
import { AccountList, type AccountSortKey } from './AccountList'

export type AccountView = Sort<AccountSortKey> & { segment: 'active' | 'archived'; search: string; status: ActiveChoice }

export const accountViewDefaults: AccountView = { segment: 'active', search: '', status: 'all', sort: 'LastActivityAt', dir: 'desc' }

/** All shops of the service, as its operator sees them. */
export function AccountsPage() {
  const [view, changeView] = useListView(accountViewDefaults)
  const accounts = useWholeList<AccountListItem, AccountView>('api/accounts', translate('Не удалось загрузить список аккаунтов'), view, findAccounts)
  /** Why the operator's work as another user has ended. */
  const [expiry] = useState(() => takeNotice('impersonationExpiredMessage'))

  usePageTitle(translate('Аккаунты'), translate('Все автосервисы на контуре'))

  return (
    <SettingsSectionLayout>
      {expiry && <ErrorBox className="mb-3">{expiry}</ErrorBox>}
      <ListFrame
        list={accounts}
        filters={<AccountFilters accounts={accounts.all} view={view} onChange={changeView} />}
        search={<SearchField value={view.search} onChange={(search) => changeView({ search })} placeholder={translate('Поиск по названию, email, телефону…')} />}
        actions={
          <LinkButton to="/accounts/new" variant="primary">
            {translate('+ Добавить аккаунт')}
          </LinkButton>
        }
        empty={<NoAccounts hasSome={accounts.total > 0} segment={view.segment} />}
      >
        <AccountList accounts={accounts} sort={view} onSort={changeView} />
      </ListFrame>
    </SettingsSectionLayout>
  )
}

interface AccountFiltersProps {
  accounts: AccountListItem[]
  view: AccountView
  onChange: (change: Partial<AccountView>) => void
}

function AccountFilters({ accounts, view, onChange }: AccountFiltersProps) {
  const archived = accounts.filter((account) => account.IsArchived).length
  return (
    <div className="flex flex-wrap items-center gap-2">
      <SegmentedControl
        value={view.segment}
        options={[
          { value: 'active', label: translate('В работе · {n}', { n: (accounts.length - archived).toLocaleString(currentLocale()) }) },
          { value: 'archived', label: translate('Архив · {n}', { n: archived.toLocaleString(currentLocale()) }) },
        ]}
        onChange={(segment) => onChange({ segment })}
      />
      <ActiveFilter value={view.status} onChange={(status) => onChange({ status })} className="w-auto max-sm:grow" />
    </div>
  )
}

export function findAccounts(accounts: AccountListItem[], { segment, status, ...view }: AccountView) {
  const filtered = accounts.filter(
    ({ IsArchived, IsActive }) => IsArchived === (segment === 'archived') && (status === 'all' || IsActive === (status === 'active')),
  )
  return sortRows(searchRows(filtered, view.search, ({ Name, Email }) => [Name, Email], ({ Phone }) => Phone), view, {})
}

function NoAccounts({ hasSome, segment }: { hasSome: boolean; segment: AccountView['segment'] }) {
  if (!hasSome) return <EmptyState title={translate('Аккаунты не найдены')} hint={translate('Добавьте первую организацию')} />
  return (
    <EmptyState
      title={segment === 'archived' ? translate('В архиве пусто') : translate('Ничего не найдено')}
      hint={translate('Попробуйте изменить фильтры')}
    />
  )
}
