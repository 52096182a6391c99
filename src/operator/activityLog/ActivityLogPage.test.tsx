import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ActivityLogEntry } from '../../../records/operator'
import { clearSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { ActivityLogPage } from './ActivityLogPage'

const entry: ActivityLogEntry = {
  Id: 'entry',
  CreatedAt: '2025-03-05T14:07:09.000Z',
  AccountId: 'shop',
  AccountName: 'Гараж',
  UserName: null,
  UserEmail: null,
  UserRole: null,
  IsImpersonated: true,
  Method: 'DELETE',
  Path: '/api/accounts/shop/auto-service-orders/1',
  Route: null,
  StatusCode: 404,
  DurationMs: 12,
  IpMasked: null,
  Geo: null,
  UserAgent: 'Browser',
}

let queries: string[]
let answerLog: () => object
const lastQuery = () => Object.fromEntries(new URLSearchParams(queries.at(-1)))

function openLog(address: string) {
  return openShell(makeProfile({ Role: 'SuperAdmin', AccountId: null }), {
    address,
    pages: { 'activity-log': <ActivityLogPage /> },
    answer(path) {
      const [, query] = path.split('/api/activity-log?')
      if (query === undefined) return path === '/api/accounts' ? { Content: [{ Id: 'b', Name: 'Яуза' }, { Id: 'a', Name: 'Ёлка' }] } : undefined
      queries.push(query)
      return answerLog()
    },
  })
}

beforeEach(() => {
  queries = []
  answerLog = () => ({ Content: [entry], TotalCount: 120 })
})
afterEach(() => {
  clearSession()
  vi.unstubAllGlobals()
})

const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))

it('narrows the log to the account in the address, and begins with the first page whatever changes', async () => {
  const router = openLog('/activity-log?accountId=gone')
  await screen.findByText('Страница 1 из 3')
  expect(queries[0]).toBe('Page=1&PageSize=50&SortBy=CreatedAt&SortDir=desc&AccountId=gone')
  const account = screen.getByRole<HTMLSelectElement>('combobox', { name: 'Аккаунт' })
  expect(account.value).toBe('gone')
  await waitFor(() => expect([...account.options].map((option) => option.text)).toEqual(['Все аккаунты', 'gone', 'Ёлка', 'Яуза']))

  await press(/Вперёд/)
  await screen.findByText('Страница 2 из 3')
  await userEvent.selectOptions(screen.getByRole('combobox', { name: 'Статус' }), '4xx')
  await waitFor(() => expect(lastQuery()).toMatchObject({ Page: '1', StatusGroup: '4xx' }))
  await press(/Вперёд/)
  await userEvent.selectOptions(account, 'a')
  await waitFor(() => expect(lastQuery()).toMatchObject({ Page: '1', StatusGroup: '4xx', AccountId: 'a' }))
  expect(router.state.location.search).toBe('?accountId=a')
  await press('Статус')
  await waitFor(() => expect(lastQuery()).toMatchObject({ SortBy: 'StatusCode', SortDir: 'desc' }))

  // Blanks are typed, but nothing to search for.
  const asked = queries.length
  await userEvent.type(screen.getByRole('searchbox'), '  ')
  await press('Сбросить фильтры')
  await waitFor(() => expect(queries.at(-1)).toBe('Page=1&PageSize=50&SortBy=StatusCode&SortDir=desc'))
  expect(queries).toHaveLength(asked + 1)
  expect(screen.queryByRole('button', { name: 'Сбросить фильтры' })).toBeNull()
})

it('keeps what it shows when the connection is lost, but nothing that was refused', async () => {
  openLog('/activity-log')
  await screen.findByText('Страница 1 из 3')
  answerLog = () => {
    throw new TypeError('Failed to fetch')
  }
  await press(/Вперёд/)
  await screen.findByText('Ошибка сети')
  screen.getByText('аноним')
  answerLog = () => ({ Errors: ['Ошибка сервера', 'Код 17'] })
  await press('Повторить')
  await screen.findByText('Ошибка сервера, Код 17')
  expect(screen.queryByText('аноним')).toBeNull()
  answerLog = () => ({ Content: [], TotalCount: 0 })
  await press('Повторить')
  await screen.findByText('Записей не найдено')
})

it('tells all that is known of a request', async () => {
  openLog('/activity-log')
  await press(/^05\.03\.25/)
  const details = within(screen.getByRole('dialog'))
  for (const text of ['Удаление · DELETE', '— · под пользователем', 'Заказ-наряды', '12 мс']) details.getByText(text)
  expect(details.getByRole('link', { name: 'Гараж' }).getAttribute('href')).toBe('/accounts/shop/dashboard')
})
