import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, test, vi } from 'vitest'
import type { User } from '../../../records/admin'
import { clearSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { findUsers, UsersPage, type UserView } from './UsersPage'

const lostConnection = () => {
  const failure = Promise.reject(new TypeError('Failed to fetch'))
  failure.catch(() => {})
  return failure
}

const makeUser = (known: Partial<User>): User => ({
  Id: known.Email ?? 'user',
  FirstName: '',
  LastName: '',
  MiddleName: null,
  Email: 'user@example.com',
  Role: 'Employee',
  IsActive: true,
  CreatedAt: '2026-01-01T00:00:00.000Z',
  LastLoginAt: null,
  ...known,
})

const team = [
  makeUser({ Email: 'a', LastName: 'Яшин', FirstName: 'Лев', MiddleName: 'Иванович', LastLoginAt: '2026-05-02T00:00:00.000Z' }),
  makeUser({ Email: 'b', LastName: 'Ёлкин', FirstName: 'Пётр', Role: 'AccountAdmin', LastLoginAt: '2026-05-01T00:00:00.000Z' }),
  makeUser({ Email: 'c@mail.ru', IsActive: false, CreatedAt: '2025-01-01T00:00:00.000Z' }),
]

test.each<[string, Partial<UserView>, string]>([
  ['by name, as Russian does', {}, 'c@mail.ru b a'],
  ['by role, each group as it came', { sort: 'Role' }, 'b a c@mail.ru'],
  ['by status, the other way round', { sort: 'IsActive', dir: 'desc' }, 'c@mail.ru a b'],
  ['by sign-in, those who never came first', { sort: 'LastLoginAt' }, 'c@mail.ru b a'],
  ['who are switched off', { status: 'inactive' }, 'c@mail.ru'],
  ['who are employees', { role: 'Employee', status: 'active' }, 'a'],
  ['found across surname and name', { search: 'елкин п' }, 'b'],
  ['found by e-mail', { search: 'MAIL' }, 'c@mail.ru'],
  ['not found with a space that nobody has', { search: 'иванович ' }, ''],
])('lists users %s', (_title, view, found) => {
  const ids = findUsers(team, { search: '', role: 'all', status: 'all', sort: 'FullName', dir: 'asc', ...view }).map(({ Id }) => Id)
  expect(ids.join(' ')).toBe(found)
})

afterEach(() => {
  clearSession()
  vi.unstubAllGlobals()
})

it('shows a new status at once, and the old one again where the change was not stored', async () => {
  const say = vi.fn()
  vi.stubGlobal('alert', say)
  const sent: object[] = []
  let answerChange: (reply: object | Promise<never>) => void = () => {}
  openShell(makeProfile({ Role: 'SuperAdmin', AccountId: null }), {
    address: '/accounts/account-1/users',
    pages: { 'accounts/:accountId/users': <UsersPage /> },
    answer(path, { method, body }) {
      // A colleague has corrected the surname.
      if (path === '/api/users/a' && method === 'GET') return { Content: { ...team[0], LastName: 'Яшина', Roles: [], Positions: [] } }
      if (method !== 'PUT') return path === '/api/users?accountId=account-1' ? { Content: team } : undefined
      sent.push({ path, ...JSON.parse(String(body)) })
      return new Promise((resolve) => (answerChange = resolve))
    },
  })
  const status = async () => within((await screen.findByText('a')).closest('tr')!).getByRole('button')

  const refusals: [string, object | Promise<never>][] = [
    ['Это единственный администратор', { Errors: ['Это единственный администратор'] }],
    ['Не удалось изменить статус пользователя. Проверьте интернет и попробуйте ещё раз.', lostConnection()],
  ]
  for (const [text, reply] of refusals) {
    await userEvent.click(await status())
    expect((await status()).textContent).toBe('Деактивирован')
    await userEvent.click(await status())
    expect((await status()).textContent).toBe('Деактивирован')
    expect(document.activeElement).toBe(await status())
    await waitFor(() => expect(sent).toHaveLength(refusals.findIndex(([reason]) => reason === text) + 1))
    answerChange(reply)
    await waitFor(() => expect(say).toHaveBeenLastCalledWith(text))
    expect((await status()).textContent).toBe('Активен')
  }
  expect(sent).toHaveLength(refusals.length)
  expect(sent[0]).toEqual({ path: '/api/users/a', FirstName: 'Лев', LastName: 'Яшина', MiddleName: 'Иванович', IsActive: false })
})
