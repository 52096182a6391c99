import { eq, sql } from 'drizzle-orm'
import { readdir } from 'node:fs/promises'
import path from 'node:path'
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { SUPPORT_MAX_ATTACHMENT_BYTES as LIMIT, type SupportMessage, type SupportThread } from '../../records/support'
import { findCallerOf } from '../core/caller'
import { db } from '../core/database'
import { settings } from '../core/settings'
import { listenForEvents } from '../notices/hubEvents'
import { startLetters } from '../notices/letters'
import { finishNotices } from '../notices/notices'
import { makeUser } from '../sample/builders/admin'
import { makeSupportAttachment, makeSupportMessage } from '../sample/builders/support'
import { users } from '../tables/admin'
import { attempts } from '../tables/core'
import { pushDevices } from '../tables/identity'
import { formPayload } from '../testing/formPayload'
import { openShop } from '../testing/openShop'
import { lettersTo, useOutbox } from '../testing/outbox'
import { useStandIn } from '../testing/standIn'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()
useOutbox()

const PNG = Uint8Array.from('\x89PNG\r\n\x1a\n', (sign) => sign.charCodeAt(0))
const file = (name: string, content = new Uint8Array(4)) => new File([content], name)
const storedFiles = () => readdir(path.join(settings.dataFolder!, 'files')).catch(() => [])

let operator: SignedIn
let user: SignedIn
let threadId: string

beforeAll(async () => {
  operator = await signIn(await makeUser(db, null, { FirstName: 'Вера', LastName: 'Зимина' }))
})
beforeEach(async () => {
  user = (await openShop()).administrator
  threadId = (await user.get<SupportThread>('support/my-thread')).content.Id
})

async function write(author: SignedIn, Body: string, files: File[] = []) {
  const names = files.map((each, at) => [`files${at}`, each] as const)
  return author.post<SupportMessage>(`support/threads/${threadId}/messages`, undefined, await formPayload({ Body, ...Object.fromEntries(names) }))
}
const read = (reader: SignedIn) => reader.post(`support/threads/${threadId}/read`, {})
const unread = async (reader: SignedIn) => (await reader.get<number>('support/unread-count')).content
const listMessages = (page = '') => user.get<SupportMessage[]>(`support/threads/${threadId}/messages${page}`)
const findInInbox = async () => (await operator.get<SupportThread[]>('support/threads')).content.find((thread) => thread.Id === threadId)

test('a question with its files is answered, corrected and read', async () => {
  expect(await findInInbox()).toBeUndefined()
  const { content: question } = await write(user, ' Не печатается акт\r\nпосле обновления ', [file('Экран.PNG', PNG), file('Журнал.log', new Uint8Array(LIMIT))])
  expect(question).toMatchObject({ Body: 'Не печатается акт\nпосле обновления', AuthorName: 'Ольга Климова', AuthorIsAdmin: false, ReadByRecipientAt: null })
  expect(question.Attachments).toMatchObject([
    { FileName: 'Экран.PNG', SizeBytes: 8, IsImage: true },
    { FileName: 'Журнал.log', SizeBytes: LIMIT, IsImage: false },
  ])
  expect(await findInInbox()).toMatchObject({ UserName: 'Ольга Климова', AccountName: 'Гараж на Лесной', UnreadCount: 1, LastMessagePreview: 'Не печатается акт после обновления' })
  const { reply } = await operator.get(`support/attachments/${question.Attachments[0]!.Id}`)
  expect(reply.rawPayload).toEqual(Buffer.from(PNG))

  await read(operator)
  const { content: answer } = await write(operator, 'Выберите принтэр')
  expect(await unread(user)).toBe(1)
  await read(user)
  const { content: corrected } = await operator.put<SupportMessage>(`support/messages/${answer.Id}`, { Body: 'Выберите принтер' })
  expect(corrected).toMatchObject({ Body: 'Выберите принтер', EditedAt: expect.any(String), ReadByRecipientAt: expect.any(String) })

  const { content, total } = await listMessages()
  expect(content).toEqual([{ ...question, ReadByRecipientAt: expect.any(String) }, corrected])
  expect(total).toBe(2)
  expect(await findInInbox()).toMatchObject({ UnreadCount: 0, LastMessagePreview: 'Выберите принтер', LastMessageFromAdmin: true, LastMessageAt: answer.CreatedAt })
  expect(await unread(user)).toBe(0)
})

test('pages count back from the newest message', async () => {
  for (const Body of ['1', '2', '3', '4']) await makeSupportMessage(db, user.userId, { Body })
  const bodies = async (page: string) => (await listMessages(page)).content.map((message) => message.Body)
  expect(await bodies('?take=3')).toEqual(['2', '3', '4'])
  expect(await bodies('?skip=3&take=3')).toEqual(['1'])
})

test('the inbox names the file of a message without a text, and shortens a long one', async () => {
  await makeSupportAttachment(db, await makeSupportMessage(db, user.userId, { Body: '' }), { FileName: 'Счёт.pdf' })
  expect(await findInInbox()).toMatchObject({ LastMessagePreview: 'Счёт.pdf' })
  await makeSupportMessage(db, user.userId, { Body: 'Я'.repeat(300) })
  expect(await findInInbox()).toMatchObject({ LastMessagePreview: 'Я'.repeat(100) })
})

test.each([
  ['nothing', ' ', [], ['Сообщение должно содержать текст или хотя бы одно вложение']],
  ['a long text', 'Я'.repeat(10_001), [], ['Сообщение слишком длинное (максимум 10000 символов)']],
  ['many files', 'Экраны', Array.from({ length: 12 }, (_, at) => file(`${at}.png`)), ['Не больше 10 файлов в одном сообщении']],
  ['unfit files', 'Экраны', [file('a.exe'), file('b.png'), file('c.png', new Uint8Array(LIMIT + 1))], [expect.stringMatching(/^Файл «a\.exe»: такой формат не принимаем\. Можно: png, /), 'Файл «c.png» превышает 20 МБ']],
])('refuses %s and leaves nothing behind', async (_title, text, files, errors) => {
  const filesBefore = await storedFiles()
  expect(await write(user, text, files)).toMatchObject({ status: 400, errors })
  expect(await storedFiles()).toEqual(filesBefore)
  expect((await listMessages()).total).toBe(0)
})

test('only what support has written can be corrected, by any operator', async () => {
  const question = await makeSupportMessage(db, user.userId)
  const answer = await makeSupportMessage(db, user.userId, { AuthorIsAdmin: true })
  const correct = (messageId: string, Body: string) => operator.put(`support/messages/${messageId}`, { Body })
  expect(await correct(question, 'Иначе')).toMatchObject({ status: 403, errors: ['Редактировать можно только свои сообщения'] })
  expect(await correct(answer, ' ')).toMatchObject({ status: 400, errors: ['Сообщение не может быть пустым'] })
  expect(await correct(answer, 'Иначе')).toMatchObject({ status: 200 })
  expect(await user.put(`support/messages/${answer}`, { Body: 'Иначе' })).toMatchObject({ status: 403 })
})

test('an operator who works as the user reads nothing in his place, and has no chat of his own', async () => {
  await makeSupportMessage(db, user.userId, { AuthorIsAdmin: true })
  await read(await signIn(operator.userId, { as: user.userId }))
  expect(await unread(user)).toBe(1)
  expect(await operator.get('support/my-thread')).toMatchObject({ status: 403, errors: ['У суперадминистратора нет собственного треда поддержки'] })
})

describe('tells of what happens in a chat', () => {
  test('its owner and support, and nobody else', async () => {
    const heard: unknown[] = []
    const [owner, support, colleague] = await Promise.all(
      [user, operator, (await openShop()).administrator].map((each) => findCallerOf({ user: each.userId, session: each.session })),
    )
    const stop = await listenForEvents({
      async hear(name, event) {
        expect([owner!, support!, colleague!].map((each) => event.goesTo(each))).toEqual([true, true, false])
        heard.push([name, ...event.arguments])
      },
      onGap: () => {},
    })
    const { content: question } = await write(user, 'Не печатается акт')
    const { content: answer } = await write(operator, 'Выберите принтэр')
    await read(user)
    await read(user)
    await read(operator)
    await operator.put(`support/messages/${answer.Id}`, { Body: 'Выберите принтер' })
    await vi.waitFor(() => expect(heard).toHaveLength(5))
    await stop()
    expect(heard).toEqual([
      ['SupportMessageAdded', expect.objectContaining({ Id: question.Id })],
      ['SupportMessageAdded', expect.objectContaining({ Id: answer.Id })],
      ['SupportThreadRead', threadId, false],
      ['SupportThreadRead', threadId, true],
      ['SupportMessageEdited', threadId, answer.Id],
    ])
  })

  const gateway = useStandIn()

  test('the owner’s phones at every answer, without its text, and his mailbox once if he doesn’t read it', async () => {
    settings.pushUrl = gateway.address
    gateway.answer = () => ({ body: {} })
    await db.insert(pushDevices).values({ UserId: user.userId, Token: threadId, Platform: 'android' })
    const [owner] = await db.select().from(users).where(eq(users.Id, user.userId))
    const letters = () => lettersTo(owner!.Email)

    await write(operator, 'Здравствуйте!')
    await write(operator, 'Секрет в настройках принтера')
    await write(user, 'Спасибо')
    await finishNotices()
    expect(gateway.questions.map(({ body }) => JSON.parse(body) as object)).toEqual(
      [1, 2].map(() => ({ Token: threadId, Platform: 'android', Title: 'Техническая поддержка', Body: 'Вам ответили в чате поддержки', Data: { type: 'support' } })),
    )
    const minutesLater = async () => {
      await db.execute(sql`update "Letter" set "NextTryAt" = "NextTryAt" - interval '2 minutes'`)
      await startLetters()()
    }
    // While they chat, no letter leaves, and none counts.
    await user.post(`support/threads/${threadId}/read`)
    await minutesLater()
    expect([await letters(), await db.$count(attempts, eq(attempts.Kind, 'notice'))]).toEqual([[], 0])

    await write(operator, 'Помогло?')
    await write(operator, 'Напишите, если нет')
    await startLetters()()
    expect(await letters()).toEqual([])
    await minutesLater()
    expect(await letters()).toEqual([expect.stringContaining('/support')])

    await user.post(`support/threads/${threadId}/read`)
    await db.update(users).set({ NotifySupportMessages: false }).where(eq(users.Id, user.userId))
    await write(operator, 'Помогло?')
    await minutesLater()
    expect(await letters()).toHaveLength(1)
  })
})
