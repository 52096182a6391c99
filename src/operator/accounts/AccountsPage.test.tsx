import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, test, vi } from 'vitest'
import type { AccountListItem } from '../../../records/operator'
import { clearSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { AccountsPage, type AccountView, accountViewDefaults, findAccounts } from './AccountsPage'

const makeAccount = (known: Partial<AccountListItem>): AccountListItem => ({
  Id: known.Name ?? 'shop',
  Name: 'Гараж',
  Email: `${known.Name}@example.com`,
  Phone: null,
  IsActive: true,
  IsArchived: false,
  CreatedAt: '2026-01-01T00:00:00.000Z',
  LastActivityAt: null,
  UserCount: 1,
  OrderCount: 0,
  Modules: [105, 302],
  AdminUserId: 'chief',
  IsAdminEmailConfirmed: null,
  ...known,
})

const shops = [
  makeAccount({ Name: 'Яуза', LastActivityAt: '2026-05-01T00:00:00.000Z', Phone: '+7 900 555-01-02' }),
  makeAccount({ Name: 'Ёлка', LastActivityAt: '2026-05-02T00:00:00.000Z', IsActive: false }),
  makeAccount({ Name: 'Автодом', AdminUserId: null }),
  makeAccount({ Name: 'Старый', IsArchived: true }),
]

test.each<[string, Partial<AccountView>, string]>([
  ['the latest active first, those that never were last', {}, 'Ёлка Яуза Автодом'],
  ['by name, as Russian does', { sort: 'Name', dir: 'asc' }, 'Автодом Ёлка Яуза'],
  ['by phone, those without one first', { sort: 'Phone', dir: 'asc' }, 'Ёлка Автодом Яуза'],
  ['by status', { sort: 'IsActive', dir: 'asc' }, 'Яуза Автодом Ёлка'],
  ['the archive', { segment: 'archived' }, 'Старый'],
  ['closed ones', { status: 'inactive' }, 'Ёлка'],
  ['found by phone', { search: '555-01' }, 'Яуза'],
  ['found whatever the letters', { search: 'ЕЛК' }, 'Ёлка'],
])('shows shops: %s', (_title, view, found) => {
  expect(findAccounts(shops, { ...accountViewDefaults, ...view }).map(({ Name }) => Name).join(' ')).toBe(found)
})

afterEach(() => {
  clearSession()
  sessionStorage.clear()
  vi.unstubAllGlobals()
})

/** Answers what the operator does to a shop. */
const answerAction = vi.fn<(path: string, body: object) => object>()

function openAccounts() {
  return openShell(makeProfile({ Role: 'SuperAdmin', AccountId: null }), {
    address: '/accounts',
    pages: { accounts: <AccountsPage /> },
    answer(path, { method, body }) {
      if (path === '/api/accounts') return { Content: shops }
      if (path === '/api/accounts/Яуза' && method === 'GET') return { Content: { ...shops.find(({ Name }) => Name === 'Яуза'), Phone: '+7 900 555-01-03' } }
      return method === 'GET' ? undefined : answerAction(path, JSON.parse(String(body)))
    },
  })
}
const rowOf = async (name: string) => within((await screen.findByRole('link', { name })).closest('tr')!)

it('sends a shop to the archive and back, after asking, and says why it stays', async () => {
  const ask = vi.fn(() => true)
  vi.stubGlobal('confirm', ask)
  openAccounts()
  answerAction.mockReturnValueOnce({ Errors: ['Ошибка сервера'] }).mockReturnValueOnce({})
  const archive = async () => userEvent.click((await rowOf('Яуза')).getByRole('button', { name: 'Отправить в архив' }))
  await archive()
  expect(ask).toHaveBeenCalledWith('Отправить в архив: «Яуза»?\nАккаунт в архиве — пользователи не могут войти')
  await screen.findByText('Ошибка сервера')
  screen.getByRole('button', { name: 'Архив · 1' })
  await archive()
  await userEvent.click(await screen.findByRole('button', { name: 'Архив · 2' }))
  ;(await rowOf('Яуза')).getByRole('button', { name: 'Вернуть из архива' })
  expect(screen.queryByText('Ошибка сервера')).toBeNull()
})

it('closes a shop without touching what a colleague has changed, and shows it open again where that is refused', async () => {
  openAccounts()
  answerAction.mockReturnValueOnce({ Errors: ['Ошибка сервера'] })
  await userEvent.click((await rowOf('Яуза')).getByRole('button', { name: 'Активен' }))
  const change = { Name: 'Яуза', Email: 'Яуза@example.com', Phone: '+7 900 555-01-03', IsActive: false, IsAdminEmailConfirmed: false }
  await waitFor(() => expect(answerAction).toHaveBeenLastCalledWith('/api/accounts/Яуза', change))
  await waitFor(async () => expect((await rowOf('Яуза')).getByRole<HTMLButtonElement>('button', { name: 'Активен' }).disabled).toBe(false))
})

it("looks through the administrator's eyes, and says once why that is over", async () => {
  sessionStorage.setItem('impersonationExpiredMessage', 'Время входа под пользователем истекло')
  const router = openAccounts()
  await screen.findByText('Время входа под пользователем истекло')
  expect(sessionStorage.getItem('impersonationExpiredMessage')).toBeNull()
  expect((await rowOf('Автодом')).getByRole<HTMLButtonElement>('button', { name: 'У аккаунта нет администратора' }).disabled).toBe(true)

  const signIn = async () => userEvent.click((await rowOf('Яуза')).getByRole('button', { name: 'Войти как администратор аккаунта' }))
  answerAction.mockReturnValueOnce({ Errors: ['Пользователь деактивирован'] })
  await signIn()
  await screen.findByText('Пользователь деактивирован')
  answerAction.mockReturnValueOnce({ Content: makeProfile({ UserId: 'chief', Role: 'AccountAdmin' }) })
  await signIn()
  await screen.findByText('Вернуться в SuperAdmin')
  expect(router.state.location.pathname).toBe('/')
})
