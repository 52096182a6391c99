import { IconLogin2 } from '@tabler/icons-react'
import { type ReactNode, useState } from 'react'
import { useNavigate } from 'react-router'
import type { User } from '../../../records/admin'
import { RoleBadge } from '../../admin/users/RoleBadge'
import { userFullName } from '../../admin/users/userFullName'
import { useAuth } from '../../core/AuthProvider'
import { useLoaded } from '../../core/useLoaded'
import { formatDateTime } from '../../i18n/formatDate'
import { translate } from '../../i18n/translate'
import { Badge } from '../../ui/Badge'
import { Button } from '../../ui/buttons/Button'
import { Card, CardTitle } from '../../ui/Card'
import { ErrorInView } from '../../ui/feedback/ErrorInView'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Cell, HeaderCell, Row, Table } from '../../ui/lists/table'
import { NoValue } from '../../ui/NoValue'

/** Who works in the shop. The operator can sign in as any of them. */
export function AccountUsers({ accountId }: { accountId: string }) {
  const users = useLoaded<User[]>(`api/users?accountId=${accountId}`, translate('Не удалось загрузить пользователей'))
  const { signingIn, error, signInAs } = useSignInAs(accountId)

  return (
    <Card className="p-0">
      <CardTitle className="px-4 py-4">{translate('Пользователи аккаунта')}</CardTitle>
      {error && (
        <div className="px-4 pb-4">
          <ErrorInView>{error}</ErrorInView>
        </div>
      )}
      <LoadedContent of={users} className="mx-4 mb-4">
        {(team) =>
          team.length === 0 ? (
            <p className="px-4 pb-4 text-muted">{translate('Нет пользователей')}</p>
          ) : (
            <UserTable
              users={team}
              signInButton={(user) => (
                <Button variant="primary" size="sm" loading={signingIn === user.Id} disabled={!user.IsActive} onClick={() => void signInAs(user)}>
                  {signingIn !== user.Id && <IconLogin2 className="rtl:-scale-x-100" />}
                  {translate('Войти')}
                </Button>
              )}
            />
          )
        }
      </LoadedContent>
    </Card>
  )
}

function useSignInAs(accountId: string) {
  const { impersonate } = useAuth()
  const navigate = useNavigate()
  const [signingIn, setSigningIn] = useState<string | null>(null)
  const [error, setError] = useState('')

  /** A success leads away from the editor. */
  async function signInAs({ Id }: User) {
    setSigningIn(Id)
    setError('')
    try {
      await impersonate(Id, () => void navigate(`/accounts/${accountId}/orders`))
    } catch (failure) {
      setError((failure as Error).message || translate('Ошибка входа'))
      setSigningIn(null)
    }
  }

  return { signingIn, error, signInAs }
}

interface UserTableProps {
  users: User[]
  signInButton: (user: User) => ReactNode
}

/** In a narrow place each user takes several lines. */
const UserTable = ({ users, signInButton }: UserTableProps) => (
  <div className="@container border-t border-line">
    <Table className="@max-3xl:block @max-3xl:*:block">
      <thead className="@max-3xl:hidden!">
        <tr>
          <HeaderCell>{translate('ФИО')}</HeaderCell>
          <HeaderCell lang="en">Email</HeaderCell>
          <HeaderCell>{translate('Роль')}</HeaderCell>
          <HeaderCell>{translate('Статус')}</HeaderCell>
          <HeaderCell>{translate('Последний вход')}</HeaderCell>
          <HeaderCell />
        </tr>
      </thead>
      <tbody>
        {users.map((user) => (
          <Row key={user.Id} className="@max-3xl:flex @max-3xl:flex-wrap @max-3xl:items-baseline @max-3xl:gap-x-2 @max-3xl:gap-y-1 @max-3xl:px-4 @max-3xl:py-3 @max-3xl:*:p-0">
            <Cell isRowHeader className="font-medium wrap-anywhere @max-3xl:basis-full">{userFullName(user) || <NoValue />}</Cell>
            <Cell className="wrap-anywhere text-muted @max-3xl:basis-full">
              <bdi>{user.Email}</bdi>
            </Cell>
            <Cell>
              <RoleBadge role={user.Role} />
            </Cell>
            <Cell>{user.IsActive ? <Badge tone="accent">{translate('Активен')}</Badge> : <Badge tone="muted">{translate('Неактивен')}</Badge>}</Cell>
            <Cell className="whitespace-nowrap @max-3xl:grow @max-3xl:text-xs @max-3xl:text-muted">{user.LastLoginAt ? <bdi>{formatDateTime(user.LastLoginAt)}</bdi> : <NoValue />}</Cell>
            <Cell align="right">{signInButton(user)}</Cell>
          </Row>
        ))}
      </tbody>
    </Table>
  </div>
)
