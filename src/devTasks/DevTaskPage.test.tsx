import { act, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import { type DevTask, DevTaskStatus } from '../../records/devTasks'
import { clearSession } from '../core/session'
import { makeDevTask } from '../testing/makeDevTask'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { DevTaskPage } from './DevTaskPage'

const { Refused, Done } = DevTaskStatus
const operator = makeProfile({ Role: 'SuperAdmin', AccountId: null })

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

/** Opens a task; what is sent is stored, unless it is refused. */
async function openTask(known: Partial<DevTask> = {}) {
  let task = makeDevTask(known)
  const sent: object[] = []
  const state = { refusal: '', sent }
  openShell(operator, {
    address: '/dev-tasks/task-1',
    pages: { 'dev-tasks/:id': <DevTaskPage /> },
    answer(path, { body }) {
      if (!path.startsWith('/api/dev-tasks/task-1')) return undefined
      if (path.endsWith('/comments')) return { Content: [] }
      if (typeof body !== 'string') return { Content: task }
      const change = JSON.parse(body) as Partial<DevTask>
      sent.push(change)
      if (state.refusal) return { Errors: [state.refusal] }
      task = { ...task, ...change }
      return { Content: task }
    },
  })
  await screen.findByRole('heading', { name: task.Title })
  return state
}

it('stores a reason with a refusal alone', async () => {
  const { sent } = await openTask({ Status: Refused, RejectionComment: 'Есть в отчёте' })
  const save = () => userEvent.click(screen.getByRole('button', { name: 'Сохранить статус' }))
  await userEvent.clear(screen.getByPlaceholderText('Причина отказа…'))
  await save()
  await screen.findByText('Сохранено')
  await userEvent.type(screen.getByPlaceholderText('Причина отказа…'), 'Позже')
  await userEvent.click(screen.getByRole('button', { name: 'Выполнено' }))
  await save()
  await screen.findByText('Выполнено · anna@example.com')
  expect(sent).toEqual([{ Status: Refused, RejectionComment: '' }, { Status: Done, RejectionComment: null }])
  await userEvent.click(screen.getByRole('button', { name: 'Отказ' }))
  expect(screen.getByPlaceholderText<HTMLTextAreaElement>('Причина отказа…').value).toBe('Позже')
})

it('says beside the notes why they were not stored, and keeps what was typed', async () => {
  const state = await openTask({ AdminNotes: 'Спросить склад' })
  const notes = screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Пометки (видны только вам)' })
  const save = () => userEvent.click(screen.getByRole('button', { name: 'Сохранить пометки' }))
  state.refusal = 'Некорректный запрос'
  await userEvent.type(notes, ' ещё раз')
  await save()
  await within(notes.closest('form')!).findByText('Некорректный запрос')
  expect(notes.value).toBe('Спросить склад ещё раз')

  state.refusal = ''
  await userEvent.clear(notes)
  await save()
  await screen.findByText('Сохранено')
  expect(state.sent.at(-1)).toEqual({ AdminNotes: null })
})

it('names a task that is gone without its number', async () => {
  openShell(operator, {
    address: '/dev-tasks/task-1',
    pages: { 'dev-tasks/:id': <DevTaskPage /> },
    answer: (path) => (path.startsWith('/api/dev-tasks') ? { Errors: ['Доработка task-1 не найдена'] } : undefined),
  })
  await screen.findByText('Доработка не найдена')
})
