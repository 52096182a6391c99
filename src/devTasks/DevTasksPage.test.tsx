import { act, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import { DevTaskStatus } from '../../records/devTasks'
import { clearSession } from '../core/session'
import { makeDevTask } from '../testing/makeDevTask'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { DevTasksPage, findDevTasks } from './DevTasksPage'

const { New, InProgress, Refused, Done } = DevTaskStatus
const operator = makeProfile({ Role: 'SuperAdmin', AccountId: null })

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

const tasks = [
  makeDevTask({ Id: 'new', Title: 'Отчёт', UserEmail: 'boris@example.com' }),
  makeDevTask({ Id: 'done early', Status: Done, CompletedAt: '2026-03-01T09:00:00.000Z', AccountName: 'Ёлка' }),
  makeDevTask({ Id: 'refused', Status: Refused, AccountName: null }),
  makeDevTask({ Id: 'done late', Status: Done, CompletedAt: '2026-12-01T09:00:00.000Z', AccountName: 'Жигули' }),
]

it.each([
  [{ sort: 'CompletedAt', dir: 'asc' }, ['new', 'refused', 'done early', 'done late']],
  [{ sort: 'CompletedAt', dir: 'desc' }, ['done late', 'done early', 'new', 'refused']],
  [{ sort: 'AccountName', dir: 'asc' }, ['refused', 'new', 'done early', 'done late']],
  [{ status: Done, search: 'ЕЛКА' }, ['done early']],
  [{ search: 'BORIS@' }, ['new']],
] as const)('finds for %o', (view, ids) => {
  const found = findDevTasks(tasks, { search: '', status: null, sort: 'CreatedAt', dir: 'desc', ...view })
  expect(found.map(({ Id }) => Id)).toEqual(ids)
})

it('sorts by the greatest first, then by the least', async () => {
  const titles = { [New]: 'новая', [InProgress]: 'начатая', [Done]: 'готовая' }
  const Content = Object.entries(titles).map(([status, Title]) => makeDevTask({ Id: Title, Title, Status: Number(status) as DevTaskStatus }))
  openShell(operator, { address: '/dev-tasks', pages: { 'dev-tasks': <DevTasksPage /> }, answer: (path) => (path === '/api/dev-tasks' ? { Content } : undefined) })
  await screen.findByRole('link', { name: 'новая' })
  const shown = () => screen.getAllByRole('link', { name: /ая$/ }).map((link) => link.textContent).filter((title) => title !== 'Главная')
  await userEvent.click(screen.getByRole('button', { name: 'Статус' }))
  expect(shown()).toEqual(['готовая', 'начатая', 'новая'])
  await userEvent.click(screen.getByRole('button', { name: 'Статус' }))
  expect(shown()).toEqual(['новая', 'начатая', 'готовая'])
})
