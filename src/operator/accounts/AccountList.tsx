import { Link } from 'react-router'
import { type ModuleId, moduleCatalogue } from '../../../records/modules'
import type { AccountListItem } from '../../../records/operator'
import { outcomeOf } from '../../core/outcomeOf'
import { formatDateTime } from '../../i18n/formatDate'
import { formatNumber } from '../../i18n/formatNumber'
import { translate } from '../../i18n/translate'
import { breakable } from '../../i18n/withSoftHyphens'
import { Badge } from '../../ui/Badge'
import { ActiveTogglePill } from '../../ui/buttons/ActiveTogglePill'
import { useActiveToggle } from '../../ui/buttons/useActiveToggle'
import { Card, Kicker } from '../../ui/Card'
import { RecordList, type Sort } from '../../ui/lists/RecordList'
import { NoValue } from '../../ui/NoValue'
import { AccountActions } from './AccountActions'
import { switchAccount } from './saveAccount'
import { type AccountRows, useAccountActions } from './useAccountActions'

export type AccountSortKey = 'Name' | 'Email' | 'Phone' | 'UserCount' | 'OrderCount' | 'IsActive' | 'LastActivityAt' | 'CreatedAt'

interface AccountListProps {
  accounts: AccountRows
  sort: Sort<AccountSortKey>
  onSort: (sort: Sort<AccountSortKey>) => void
}

export function AccountList({ accounts, sort, onSort }: AccountListProps) {
  const { isToggling, toggle } = useActiveToggle<AccountListItem>(accounts.change, (account) => outcomeOf(switchAccount(account), translate('Ошибка сети')))
  const actions = useAccountActions(accounts)

  const statusOf = (account: AccountListItem) =>
    account.IsArchived ? <ArchivedPill /> : <ActiveTogglePill active={account.IsActive} toggling={isToggling(account)} onClick={() => void toggle(account)} />

  return (
    <RecordList<AccountListItem, AccountSortKey>
      records={accounts.items}
      sort={sort}
      onSort={onSort}
      leastWidth={62}
      columns={[
        {
          label: translate('Название'),
          sort: 'Name',
          furtherSorts: [
            { label: 'Email', lang: 'en', sortKey: 'Email' },
            { label: translate('Телефон'), sortKey: 'Phone' },
          ],
          cell: (account) => (
            <>
              <AccountLink account={account} className="hover:underline" />
              <p className="flex flex-wrap gap-x-3 text-muted">
                <bdi className="wrap-anywhere">{account.Email}</bdi>
                {account.Phone ? <bdi>{account.Phone}</bdi> : <NoValue />}
              </p>
              <p className="text-xs text-muted">{moduleGroupNames(account.Modules).join(' · ') || <NoValue />}</p>
            </>
          ),
        },
        {
          label: translate('Польз.'),
          sort: 'UserCount',
          furtherSorts: [{ label: translate('Заказов'), sortKey: 'OrderCount' }],
          width: 'w-[9em]',
          cell: (account) => (
            <div className="flex flex-col items-start gap-1.5">
              <UsersLink account={account}>{formatNumber(account.UserCount)}</UsersLink>
              <Link to={`/accounts/${account.Id}/orders`} title={translate('Заказ-наряды аккаунта')} className={badgeLinkClassName}>
                <Badge tone="muted">{formatNumber(account.OrderCount)}</Badge>
              </Link>
            </div>
          ),
        },
        { label: translate('Статус'), sort: 'IsActive', width: 'w-[12.5em]', cell: statusOf },
        {
          label: translate('Актив-ть'),
          sort: 'LastActivityAt',
          furtherSorts: [{ label: translate('Создан'), sortKey: 'CreatedAt' }],
          width: 'w-[12em]',
          cell: (account) => (
            <>
              <p>
                <LastActivity account={account} />
              </p>
              <p title={translate('Создан')} className="text-muted">
                <bdi>{formatDateTime(account.CreatedAt)}</bdi>
              </p>
            </>
          ),
        },
        {
          label: translate('Действия'),
          hidesLabel: true,
          align: 'right',
          width: 'w-[14em] touch:w-[17.5em]',
          className: 'whitespace-nowrap',
          cell: (account) => <AccountActions account={account} actions={actions} />,
        },
      ]}
      nameOf={({ Name }) => Name}
      card={(account) => (
        <Card className="relative flex flex-col gap-3 p-3 hover:border-faint">
          <div>
            <div className="flex items-baseline justify-between gap-3">
              <AccountLink account={account} className="after:absolute after:inset-0" />
              <span className="shrink-0">{statusOf(account)}</span>
            </div>
            <p className="text-xs wrap-anywhere text-muted">
              <bdi>{account.Email}</bdi>
              {account.Phone && (
                <>
                  {' · '}
                  <bdi className="whitespace-nowrap">{account.Phone}</bdi>
                </>
              )}
            </p>
          </div>
          <div className="flex flex-wrap gap-x-6 gap-y-2">
            <div>
              <Kicker>{translate('Заказов')}</Kicker>
              {formatNumber(account.OrderCount)}
            </div>
            <div>
              <Kicker>{translate('Активность')}</Kicker>
              <LastActivity account={account} />
            </div>
          </div>
          <p className="flex items-baseline gap-2 text-xs text-muted">
            <UsersLink account={account}>{translate('{n} польз.', { n: formatNumber(account.UserCount) })}</UsersLink>
            <span className="min-w-0">{breakable(moduleGroupNames(account.Modules).join(', ')) || translate('модулей нет')}</span>
          </p>
          <div className="flex flex-wrap items-baseline justify-between gap-x-3 gap-y-2 border-t border-line pt-2">
            <span className="text-xs text-muted">{translate('Создан: {date}', { date: formatDateTime(account.CreatedAt) })}</span>
            <span className="-me-1 ms-auto flex">
              <AccountActions account={account} actions={actions} />
            </span>
          </div>
        </Card>
      )}
    />
  )
}

/** The names of the groups in which the shop may use something. */
export const moduleGroupNames = (modules: ModuleId[]) =>
  moduleCatalogue.filter((group) => group.subModules.some(({ value }) => modules.includes(value))).map((group) => translate(group.name))

const AccountLink = ({ account, className = '' }: { account: AccountListItem; className?: string }) => (
  <Link dir="auto" to={`/accounts/${account.Id}/edit`} className={`line-clamp-3 font-semibold wrap-anywhere text-accent-ink ${className}`}>
    {account.Name}
  </Link>
)

const badgeLinkClassName = 'relative inline-flex shrink-0 rounded-full touch:after:absolute touch:after:-inset-x-3 touch:after:-inset-y-2.75'

const UsersLink = ({ account, children }: { account: AccountListItem; children: string }) => (
  <Link to={`/accounts/${account.Id}/users`} title={translate('Пользователи аккаунта')} className={badgeLinkClassName}>
    <Badge tone="accent">{children}</Badge>
  </Link>
)

const LastActivity = ({ account: { LastActivityAt } }: { account: AccountListItem }) =>
  LastActivityAt ? (
    <bdi>{formatDateTime(LastActivityAt)}</bdi>
  ) : (
    <span title={translate('Никакой активности не зафиксировано')}>
      <NoValue />
    </span>
  )

/** Stands where others have their switch: nobody can sign in to an archived shop anyway. */
const ArchivedPill = () => (
  <span title={translate('Аккаунт в архиве — пользователи не могут войти')} className="inline-flex max-w-full">
    <Badge tone="solid">
      <span className="before:me-1.5 before:inline-block before:size-1.5 before:rounded-full before:bg-current before:align-middle">{translate('В архиве')}</span>
    </Badge>
  </span>
)
