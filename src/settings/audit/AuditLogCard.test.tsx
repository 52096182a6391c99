import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, it } from 'vitest'
import type { AuditLogEntry } from '../../../records/settings'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { AuditLogCard } from './AuditLogCard'

const makeEntry = (known: Partial<AuditLogEntry>): AuditLogEntry => ({
  Id: 'entry',
  CreatedAt: '2026-03-02T10:00:00.000Z',
  ActorEmail: null,
  Action: 'superadmin.login',
  TargetUserEmail: null,
  TargetAccountName: null,
  Details: null,
  IpAddress: null,
  ...known,
})

/** The queries that have arrived, each with the way to answer it. */
let asked: { query: string; answer: (reply: object) => void }[]

beforeEach(() => {
  asked = []
  openShell(makeProfile({ Role: 'SuperAdmin', AccountId: null }), {
    address: '/settings',
    pages: { settings: <AuditLogCard /> },
    answer: (path) =>
      path.startsWith('/api/audit-log?')
        ? (new Promise((resolve) => asked.push({ query: path.split('?')[1]!, answer: resolve })) as Promise<object> as object)
        : undefined,
  })
})

/** Answers the latest question, which has to be this one. */
async function answer(query: string, reply: object) {
  await waitFor(() => expect(asked.at(-1)?.query).toBe(query))
  asked.at(-1)!.answer(reply)
}
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
const chooseActions = (label: string) => userEvent.selectOptions(screen.getByRole('combobox'), label)

it('pages through the log, begins anew with another filter, and keeps what is shown when a page fails', async () => {
  await answer('skip=0&take=100', { Content: [makeEntry({ ActorEmail: 'first@example.com' })], TotalCount: 250 })
  await screen.findByText('1–100')
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Новее' }).disabled).toBe(true)
  await press('Старее')
  await answer('skip=100&take=100', { Errors: ['Сбой'] })
  await screen.findByText('Сбой')
  screen.getByText('first@example.com')
  screen.getByText('1–100')

  await press('Старее')
  await answer('skip=100&take=100', { Content: [makeEntry({})], TotalCount: 250 })
  await screen.findByText('101–200')
  await press('Старее')
  await answer('skip=200&take=100', { Content: [makeEntry({})], TotalCount: 250 })
  await screen.findByText('201–250')
  // It keeps the focus.
  expect(screen.getByRole('button', { name: 'Старее' }).ariaDisabled).toBe('true')

  await chooseActions('Второй фактор')
  await answer('skip=0&take=100&action=totp.*', { Content: [], TotalCount: 0 })
  await screen.findByText('Записей нет')
  expect(screen.queryByRole('button', { name: 'Старее' })).toBeNull()
})

it('shows the answer to the latest question, whichever arrives last', async () => {
  await answer('skip=0&take=100', { Content: [makeEntry({})], TotalCount: 1 })
  await screen.findByText('Всего: 1')
  await chooseActions('Входы SuperAdmin')
  await chooseActions('Второй фактор')
  await answer('skip=0&take=100&action=totp.*', { Content: [makeEntry({ Action: 'totp.enable' })], TotalCount: 1 })
  await screen.findByText('Включён второй фактор')
  asked.find(({ query }) => query.endsWith('superadmin.login'))!.answer({ Content: [makeEntry({ ActorEmail: 'late@example.com' })], TotalCount: 7 })
  await expect(screen.findByText('late@example.com', undefined, { timeout: 100 })).rejects.toThrow()
  screen.getByText('Всего: 1')
})

it('names whom an entry concerns as far as that is known, and an action of a later release by its value', async () => {
  const entries = [
    makeEntry({ Id: '1', Action: 'backup.restore', TargetAccountName: 'Гараж' }),
    makeEntry({ Id: '2', Action: 'impersonation.start', TargetUserEmail: 'ivan@example.com', TargetAccountName: 'Гараж' }),
    makeEntry({ Id: '3', ActorEmail: 'operator@example.com' }),
  ]
  await answer('skip=0&take=100', { Content: entries, TotalCount: 3 })
  await screen.findByText('backup.restore')
  const rows = screen.getAllByRole('row').slice(1)
  expect(rows.map((row) => Array.from(row.children, (cell) => cell.textContent).slice(1, 4))).toEqual([
    ['—', 'backup.restore', 'Гараж'],
    ['—', 'Вход под пользователем', 'ivan@example.com · Гараж'],
    ['operator@example.com', 'Вход', '—'],
  ])
})
