import { act, createEvent, fireEvent, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type DevTask, DevTaskStatus } from '../../records/devTasks'
import { clearSession } from '../core/session'
import { makeDevTask } from '../testing/makeDevTask'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { MyDevTasksPage } from './MyDevTasksPage'

const tasksPath = '/api/dev-tasks/my'
let tasks: DevTask[]
/** What else the back end answers, by method and path; a path without an answer has lost its connection. */
let answers: Record<string, object>
let sent: Record<string, FormDataEntryValue>[]

async function openPage() {
  openShell(makeProfile(), {
    address: '/my-tasks',
    pages: { 'my-tasks': <MyDevTasksPage /> },
    answer(path, { method, body }) {
      if (!path.startsWith('/api/dev-tasks')) return undefined
      if (body instanceof FormData) sent.push(Object.fromEntries(body))
      const answer = path === tasksPath ? (answers[tasksPath] ?? { Content: tasks }) : answers[`${method} ${path}`]
      if (!answer) throw new TypeError('Failed to fetch')
      return answer
    },
  })
  await screen.findByPlaceholderText('Поиск по заголовку…')
}

const toggle = async (title: string) => userEvent.click(await screen.findByRole('button', { name: title }))
const commentField = () => screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Комментарий' })

function pastePicture(...otherTypes: string[]) {
  const paste = createEvent.paste(document.body)
  Object.assign(paste, { clipboardData: { types: [...otherTypes, 'Files'], files: [new File(['pixels'], 'image.png', { type: 'image/jpeg' })] } })
  fireEvent(document.body, paste)
}

beforeEach(() => {
  tasks = [makeDevTask()]
  answers = { 'GET /api/dev-tasks/task-1/comments': { Content: [] } }
  sent = []
  Object.assign(URL, { createObjectURL: () => 'blob:preview', revokeObjectURL: () => {} })
})

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

it('opens one task at a time, with the reason of a present refusal alone', async () => {
  const refusal = { RejectionComment: 'Есть в отчёте', Description: 'Для склада' }
  tasks = [makeDevTask({ ...refusal, Status: DevTaskStatus.Refused }), makeDevTask({ ...refusal, Id: 'task-2', Title: 'Отчёт', Description: 'За год' })]
  answers['GET /api/dev-tasks/task-2/comments'] = { Content: [] }
  await openPage()
  await toggle('Печать этикеток')
  screen.getByText('Для склада')
  screen.getByText('Есть в отчёте')

  await toggle('Отчёт')
  screen.getByText('За год')
  expect(screen.queryByText('Для склада')).toBeNull()
  expect(screen.queryByText('Есть в отчёте')).toBeNull()
  await toggle('Отчёт')
  expect(screen.queryByText('За год')).toBeNull()
})

it('learns of a task that is filed with the plus of the menu, and keeps the comment that is being written', async () => {
  await openPage()
  await toggle('Печать этикеток')
  await userEvent.type(await commentField(), 'Ещё вот что')

  await userEvent.click(screen.getByRole('button', { name: 'Новая доработка' }))
  await userEvent.type(screen.getByRole('textbox', { name: 'Заголовок' }), 'Отчёт')
  pastePicture()
  answers['POST /api/dev-tasks'] = { Content: makeDevTask({ Id: 'task-2', Title: 'Отчёт' }) }
  tasks = [makeDevTask({ Id: 'task-2', Title: 'Отчёт' }), ...tasks]
  await userEvent.click(screen.getAllByRole('button', { name: 'Отправить' }).at(-1)!)
  await screen.findByRole('button', { name: 'Отчёт' })
  expect(sent).toEqual([{ Title: 'Отчёт', Description: '', attachment: expect.any(File) }])

  expect((await commentField()).value).toBe('Ещё вот что')
  // The dialog has taken the screenshot for itself.
  expect(screen.queryByAltText('preview')).toBeNull()
})

it('sends a comment with a screenshot, and keeps both after a failure', async () => {
  await openPage()
  await toggle('Печать этикеток')
  await screen.findByText('Комментариев пока нет')
  pastePicture('text/plain')
  expect(screen.queryByAltText('preview')).toBeNull()
  pastePicture()
  const submit = screen.getByRole<HTMLButtonElement>('button', { name: 'Отправить' })
  expect(submit.disabled).toBe(true)
  await userEvent.type(await commentField(), ' Вот так ')
  await userEvent.click(submit)
  await screen.findByText('Не удалось отправить комментарий. Проверьте интернет и попробуйте ещё раз.')
  expect((await commentField()).value).toBe(' Вот так ')

  const comment = { Id: 'comment-1', Text: 'Вот так', UserDisplayName: '', UserEmail: 'anna@example.com', CreatedAt: '2027-01-01T10:00:00.000Z' }
  answers['POST /api/dev-tasks/task-1/comments'] = { Content: comment }
  answers['GET /api/dev-tasks/task-1/comments'] = { Content: [comment] }
  await userEvent.click(submit)
  await screen.findByText('anna@example.com')
  screen.getByText('Вот так', { selector: 'p' })
  expect(sent.at(-1)).toEqual({ text: 'Вот так', image: expect.any(File) })
  const { name, type } = sent.at(-1)!.image as File
  expect([name, type]).toEqual([expect.stringMatching(/^screenshot_\d+\.png$/), 'image/jpeg'])
  await waitFor(async () => expect((await commentField()).value).toBe(''))
  expect(screen.queryByAltText('preview')).toBeNull()
})

it('never takes a failed load for an empty list', async () => {
  answers = { [tasksPath]: { Errors: ['Ошибка сервера. Попробуйте ещё раз.'] } }
  await openPage()
  await screen.findByText('Ошибка сервера. Попробуйте ещё раз.')
  expect(screen.queryByText('У вас пока нет доработок')).toBeNull()

  answers = {}
  await userEvent.click(screen.getByRole('button', { name: 'Повторить' }))
  await toggle('Печать этикеток')
  await screen.findByText('Не удалось загрузить переписку')
  expect(screen.queryByText('Комментариев пока нет')).toBeNull()
})
