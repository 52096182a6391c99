/*
 * Files improvement requests as the administrator of a freshly opened shop and checks both places
 * where one leaves a trace: the devTasks table and the folder of stored files. sendTask builds a
 * multipart form from a valid title and an empty description, which a test overrides field by
 * field. Refusals are judged by comparing both places before and after, because a file may reach
 * the disk before its request is turned down.
 */
import { readdir } from 'node:fs/promises'
import path from 'node:path'
import { beforeEach, expect, test } from 'vitest'
import type { DevTask } from '../../records/operator'
import { db } from '../core/database'
import { settings } from '../core/settings'
import { devTasks } from '../tables/operator'
import { formPayload } from '../testing/formPayload'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

/**
 * 10,485,760 bytes. A file of this size passes, and one byte more is refused.
 */
const LIMIT = 10 * 1024 * 1024
const file = (name: string, bytes = 4) => new File([Buffer.alloc(bytes)], name)
/**
 * Nothing creates the folder until a file is stored, so a folder that can't be read counts as
 * empty.
 */
const storedFiles = () => readdir(path.join(settings.dataFolder!, 'files')).catch(() => [])

let user: SignedIn
beforeEach(async () => {
  user = (await openShop()).administrator
})

const sendTask = async (fields: Record<string, string | File>) =>
  user.post<DevTask>('dev-tasks', undefined, await formPayload({ Title: 'Печать этикеток', Description: '', ...fields }))

test('stores an improvement request with a file of exactly the limit', async () => {
  // The form brings CRLF line breaks, and the text is kept with plain LF.
  const { status, content } = await sendTask({ Description: 'Первая строка\r\nвторая', attachment: file('Эскиз №1.PDF', LIMIT) })
  expect(status).toBe(200)
  expect(content).toMatchObject({ Title: 'Печать этикеток', Description: 'Первая строка\nвторая', AccountName: 'Гараж на Лесной', Status: 0 })
  expect(content).toMatchObject({ HasAttachment: true, AttachmentName: 'Эскиз №1.PDF' })
  expect(await storedFiles()).toHaveLength(1)
})

// The file called a.png.exe is also a byte too large, yet the answer speaks of its format: the
// last extension decides, and it is checked before the size.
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

test('leaves nothing of an upload that breaks off', async () => {
  const filesBefore = await storedFiles()
  const { payload, headers } = await formPayload({ Title: 'Печать этикеток', attachment: file('a.png', 100_000) })
  // The headers still describe the whole form, but the body stops after 50,000 bytes, in the
  // middle of the file and before the closing boundary.
  const reply = await user.post('dev-tasks', undefined, { payload: payload.subarray(0, 50_000), headers })
  expect(reply).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
  expect(await storedFiles()).toEqual(filesBefore)
})
