import { readdir } from 'node:fs/promises'
import path from 'node:path'
import { beforeEach, expect, test } from 'vitest'
import { type DevTask, type DevTaskListItem, DevTaskStatus, type DevTaskStatusChange } from '../../records/devTasks'
import { db } from '../core/database'
import { settings } from '../core/settings'
import { makeUser } from '../sample/builders/admin'
import { attempts } from '../tables/core'
import { devTasks } from '../tables/devTasks'
import { formPayload } from '../testing/formPayload'
import { openShop } from '../testing/openShop'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

const LIMIT = 10 * 1024 * 1024
const file = (name: string, bytes = 4) => new File([Buffer.alloc(bytes)], name)
const storedFiles = () => readdir(path.join(settings.dataFolder!, 'files')).catch(() => [])

let user: SignedIn
let operator: SignedIn
beforeEach(async () => {
  user = (await openShop()).administrator
  operator = await signIn(await makeUser(db, null))
})

const sendTask = async (fields: Record<string, string | File>) =>
  user.post<DevTask>('dev-tasks', undefined, await formPayload({ Title: 'Печать этикеток', Description: '', ...fields }))

test('stores a task with a file of exactly the limit', async () => {
  const { status, content } = await sendTask({ Description: 'Первая строка\r\nвторая', attachment: file('Эскиз №1.PDF', LIMIT) })
  expect(status).toBe(200)
  expect(content).toMatchObject({ Title: 'Печать этикеток', Description: 'Первая строка\nвторая', AccountName: 'Гараж на Лесной', Status: 0 })
  expect(content).toMatchObject({ HasAttachment: true, AttachmentName: 'Эскиз №1.PDF' })
  expect(await storedFiles()).toHaveLength(1)
})

test.each([
  ['no title', { Title: ' ', attachment: file('a.png') }, 'Заголовок обязателен'],
  ['a long title', { Title: 'Я'.repeat(301), attachment: file('a.png') }, 'Сообщение слишком длинное (максимум 300 символов)'],
  ['a long text', { Description: 'Я'.repeat(10_001), attachment: file('a.png') }, 'Сообщение слишком длинное (максимум 10000 символов)'],
  ['another format', { attachment: file('a.png.exe', LIMIT + 1) }, expect.stringMatching(/^Такой формат вложения не принимаем\. Можно: png, jpg, .+, json$/)],
  ['too large a file', { attachment: file('a.png', LIMIT + 1) }, 'Вложение больше 10 МБ'],
  ['a second file', { attachment: file('a.png'), other: file('b.png') }, 'Некорректный запрос'],
])('refuses %s and leaves nothing behind', async (_title, fields, text) => {
  const filesBefore = await storedFiles()
  const tasksBefore = await db.$count(devTasks)
  expect(await sendTask(fields)).toMatchObject({ status: 400, errors: [text] })
  expect(await storedFiles()).toEqual(filesBefore)
  expect(await db.$count(devTasks)).toBe(tasksBefore)
})

test('takes thirty in an hour of one user, and no file of any further one', async () => {
  await db.insert(attempts).values(Array.from({ length: 29 }, () => ({ Kind: 'task', Key: user.userId })))
  expect((await sendTask({})).status).toBe(200)
  const filesBefore = await storedFiles()
  const refused = { status: 429, errors: ['Слишком много запросов. Попробуйте через несколько минут'] }
  expect(await sendTask({ attachment: file('a.png') })).toMatchObject(refused)
  expect(await storedFiles()).toEqual(filesBefore)
  user = (await openShop()).administrator
  expect((await sendTask({})).status).toBe(200)
})

test('leaves nothing of an upload that breaks off', async () => {
  const filesBefore = await storedFiles()
  const { payload, headers } = await formPayload({ Title: 'Печать этикеток', attachment: file('a.png', 100_000) })
  const reply = await user.post('dev-tasks', undefined, { payload: payload.subarray(0, 50_000), headers })
  expect(reply).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
  expect(await storedFiles()).toEqual(filesBefore)
})

test('a status keeps only what belongs to it', async () => {
  const { content: task } = await sendTask({})
  const change = async (body: DevTaskStatusChange) => (await operator.put<DevTask>(`dev-tasks/${task.Id}/status`, body)).content
  const { New, InProgress, Refused, Done } = DevTaskStatus

  expect(await change({ Status: InProgress, RejectionComment: 'Старая причина' })).toMatchObject({ Status: InProgress, RejectionComment: null, CompletedAt: null })
  const done = await change({ Status: Done })
  expect(done.CompletedAt).toMatch(/Z$/)
  expect(await change({ Status: Done })).toEqual(done)
  expect(await change({ Status: Refused, RejectionComment: '' })).toMatchObject({ RejectionComment: '', CompletedAt: null })
  expect(await change({ Status: Refused, RejectionComment: 'Есть в отчёте' })).toMatchObject({ RejectionComment: 'Есть в отчёте' })
  expect(await change({ Status: New })).toMatchObject({ Status: New, RejectionComment: null, AccountName: 'Гараж на Лесной' })
})

test("the operator's notes are his alone", async () => {
  const { content: task } = await sendTask({ Title: 'Первая' })
  await sendTask({ Title: 'Вторая' })
  const AdminNotes = '  Сначала спросить склад\n'
  expect(await operator.put(`dev-tasks/${task.Id}/notes`, { AdminNotes })).toMatchObject({ content: { AdminNotes } })
  expect(await operator.get(`dev-tasks/${task.Id}`)).toMatchObject({ content: { AdminNotes } })
  const { content: all } = await operator.get<DevTaskListItem[]>('dev-tasks')
  expect(all.slice(0, 2)).toMatchObject([{ Title: 'Вторая' }, { Title: 'Первая' }])
  expect(all[1], 'the texts of all shops would be too long').not.toHaveProperty('Description')

  const { content: own } = await user.get<DevTask[]>('dev-tasks/my')
  expect(own.map(({ Title, AdminNotes: notes }) => [Title, notes])).toEqual([['Вторая', null], ['Первая', null]])
  for (const path of ['dev-tasks', `dev-tasks/${task.Id}`]) expect(await user.get(path)).toMatchObject({ status: 403 })
  expect(await user.put(`dev-tasks/${task.Id}/notes`, { AdminNotes: null })).toMatchObject({ status: 403 })
})
