import { eq } from 'drizzle-orm'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { type DevTask, DevTaskStatus } from '../../records/devTasks'
import { db } from '../core/database'
import { settings } from '../core/settings'
import { makeUser, uniqueAddress } from '../sample/builders/admin'
import { makeBookingRequest } from '../sample/builders/catalogues'
import { makeClient, makeVehicle } from '../sample/builders/clients'
import { makeDevTask } from '../sample/builders/devTasks'
import { makeBot } from '../sample/builders/settings'
import { users } from '../tables/admin'
import { attempts } from '../tables/core'
import { pushDevices } from '../tables/identity'
import { accounts } from '../tables/operator'
import { telegramSettings } from '../tables/settings'
import { formPayload } from '../testing/formPayload'
import { openShop } from '../testing/openShop'
import { lettersTo, useOutbox } from '../testing/outbox'
import { useStandIn } from '../testing/standIn'
import { ask, type SignedIn, signIn, useTestServer } from '../testing/testServer'
import { finishNotices, pushToUser } from './notices'

useTestServer()
useOutbox()
/** Telegram as well as the gateway for pushes. */
const channel = useStandIn()
const warn = vi.spyOn(console, 'warn').mockReturnValue()

let accountId: string
let path: string
let administrator: SignedIn

beforeAll(() => {
  Object.assign(settings, { telegramUrl: channel.address, pushUrl: `${channel.address}/push` })
})
beforeEach(async () => {
  channel.answer = () => ({ body: { ok: true, result: {} } })
  warn.mockClear()
  await db.delete(attempts)
  await db.delete(telegramSettings)
  ;({ accountId, path, administrator } = await openShop())
  await makeBot(db, accountId, { token: '1:account', ChatId: 'shop' })
  await makeBot(db, null, { token: '2:service', ChatId: 'operator' })
})

/** What was sent, once nothing more is on its way. */
async function sent() {
  await finishNotices()
  return channel.questions.map(({ path, body }) => ({ to: path, ...(JSON.parse(body) as object) }))
}

const setSwitches = (switches: Partial<typeof accounts.$inferInsert>) => db.update(accounts).set(switches).where(eq(accounts.Id, accountId))

const visit = { ServiceName: 'Замена <масла>', DesiredAt: '2027-02-01T07:30:00Z', ClientName: 'Игорь', ClientPhone: '+7 900 123-45-67', VehicleInfo: 'Kia Rio' }
const book = () => ask('POST', `public/accounts/${accountId}/booking-requests`, visit, { headers: { 'time-zone': 'Asia/Vladivostok' } })

test('the shop hears of a booking request, by the clock of its visitor', async () => {
  await book()
  const text = 'Новая заявка на запись\nУслуга: Замена <масла>\nЖелаемое время: 01.02.2027, 17:30\nИмя: Игорь\nТелефон: +7 900 123-45-67\nАвтомобиль: Kia Rio'
  expect(await sent()).toEqual([{ to: '/bot1:account/sendMessage', chat_id: 'shop', text }])
})

test('the operator hears of new orders where he wants to, and not whose they are', async () => {
  const client = await makeClient(db, accountId, { LastName: 'Секретов', Phone: '+7 900 123-45-67' })
  const vehicle = await makeVehicle(db, client, { MakeName: 'Kia', ModelName: 'Rio', LicensePlate: 'А123ВС77' })
  const order = { ClientId: client, VehicleId: vehicle, Notes: null }
  await administrator.post(`${path}/auto-service-orders`, order)
  expect(await sent()).toEqual([])

  await setSwitches({ NotifyNewOrders: true })
  await administrator.post(`${path}/auto-service-orders`, order)
  await finishNotices()
  const request = await makeBookingRequest(db, accountId)
  await administrator.post(`${path}/booking-requests/${request}/convert-to-order`)
  await administrator.post(`${path}/booking-requests/${request}/convert-to-order`)
  const ofAccount = 'Автосервис: Гараж на Лесной\nКлиент: Физ. лицо\n'
  expect(await sent()).toEqual([
    { to: '/bot2:service/sendMessage', chat_id: 'operator', text: `Новый заказ-наряд №2\n${ofAccount}Автомобиль: Kia Rio\nПриёмщик: Ольга Климова` },
    { to: '/bot2:service/sendMessage', chat_id: 'operator', text: `Новый заказ-наряд №3\n${ofAccount}Приёмщик: Ольга Климова` },
  ])
})

test('the operator hears that somebody wants a demonstration, and nothing about him', async () => {
  await ask('POST', 'leads/demo-request', { Name: 'Секретов', Phone: '+7 900 123-45-67' })
  expect(await sent()).toEqual([{ to: '/bot2:service/sendMessage', chat_id: 'operator', text: 'Новая заявка на демо №1' }])
})

const everywhere = { NotifyDevTaskChanges: true, NotifyDevTaskChangesEmail: true, NotifyDevTaskChangesTelegram: true }

test.each([
  { switches: everywhere, letter: 'Статус доработки «Выполнено»', messages: true },
  { switches: { ...everywhere, Language: 'de' }, letter: 'Status des Vorschlags „Erledigt“', messages: true },
  { switches: { ...everywhere, NotifyDevTaskChangesTelegram: false }, letter: 'Статус доработки «Выполнено»', messages: false },
  { switches: { ...everywhere, NotifyDevTaskChanges: false }, letter: undefined, messages: false },
])('the shop hears of its tasks as it has chosen: $switches', async ({ switches, letter, messages }) => {
  await setSwitches(switches)
  const { content: task } = await administrator.post<DevTask>('dev-tasks', undefined, await formPayload({ Title: 'Печать этикеток', Description: 'Для склада' }))
  await (await signIn(await makeUser(db, null))).put(`dev-tasks/${task.Id}/status`, { Status: DevTaskStatus.Done })
  const [isNew, isDone] = ['Новая доработка', 'Статус доработки «Выполнено»'].map((event) => `${event}: Печать этикеток\nАвтор: ${task.UserEmail}`)
  expect(await sent()).toEqual(messages ? [isNew, isDone].map((text) => ({ to: '/bot1:account/sendMessage', chat_id: 'shop', text })) : [])
  // What he has done himself the author knows.
  await vi.waitFor(async () => expect(await lettersTo(task.UserEmail)).toEqual(letter ? [expect.stringContaining(`${letter}: Печать этикеток`)] : []))
})

test('nobody gets more letters than he can read', async () => {
  await setSwitches({ NotifyDevTaskChanges: true, NotifyDevTaskChangesEmail: true })
  const UserEmail = uniqueAddress('dorohov')
  const task = await makeDevTask(db, accountId, { UserId: await makeUser(db, accountId, { Email: UserEmail }) })
  const operator = await signIn(await makeUser(db, null))
  for (let change = 0; change < 22; change++) expect((await operator.put(`dev-tasks/${task}/status`, { Status: 1 + (change % 2) })).status).toBe(200)
  await vi.waitFor(async () => expect(await lettersTo(UserEmail)).toHaveLength(20))
  expect(warn).toHaveBeenCalledTimes(2)
})

test('the author of a task hears what becomes of it, but not his own words', async () => {
  await setSwitches({ NotifyDevTaskChanges: true, NotifyDevTaskChangesEmail: true, NotifyDevTaskChangesTelegram: true })
  const [author] = await db.select().from(users).where(eq(users.Id, administrator.userId))
  const task = await makeDevTask(db, accountId, { UserId: administrator.userId, UserEmail: author!.Email })
  const operator = await signIn(await makeUser(db, null))
  for (const Status of [DevTaskStatus.Done, DevTaskStatus.Done]) await operator.put(`dev-tasks/${task}/status`, { Status })
  for (const person of [operator, administrator]) await person.post(`dev-tasks/${task}/comments`, undefined, await formPayload({ text: 'Секрет' }))

  const about = `: Печать этикеток\nАвтор: ${author!.Email}`
  const [isDone, isCommented] = [`Статус доработки «Выполнено»${about}`, `Новый комментарий к доработке${about}`]
  expect((await sent()).map((message) => 'text' in message && message.text)).toEqual([isDone, isCommented, isCommented])
  await vi.waitFor(async () => {
    const letters = await lettersTo(author!.Email)
    expect(letters.toSorted()).toEqual([isCommented, isDone].map((text) => expect.stringContaining(text)))
    expect(letters.join()).not.toContain('Секрет')
  })
})

test('a push reaches every device of a user, until he is switched off', async () => {
  const userId = await makeUser(db, accountId)
  await db.insert(pushDevices).values(['phone', 'tablet'].map((Token) => ({ UserId: userId, Token, Platform: 'android' })))
  const push = () => pushToUser({ afterCommit: (run) => run() }, userId, { title: 'Поддержка', body: 'Новый ответ', data: { type: 'support' } })
  push()
  const content = { to: '/push', Platform: 'android', Title: 'Поддержка', Body: 'Новый ответ', Data: { type: 'support' } }
  expect((await sent()).toSorted((a, b) => JSON.stringify(a).localeCompare(JSON.stringify(b)))).toEqual([
    { ...content, Token: 'phone' },
    { ...content, Token: 'tablet' },
  ])
  await db.update(users).set({ IsActive: false }).where(eq(users.Id, userId))
  push()
  expect(await sent()).toHaveLength(2)
})

test('of thousands of devices that a user invents only the latest get a push', async () => {
  const { userId } = administrator
  const register = (Token: string) => administrator.post('push/register', { Token, Platform: 'ios' })
  await register('old phone')
  await register('phone')
  await db.insert(pushDevices).values(Array.from({ length: 19 }, (_, at) => ({ UserId: userId, Token: `invented ${at}`, Platform: 'ios' })))
  await register('phone')
  pushToUser({ afterCommit: (run) => run() }, userId, { title: 'Поддержка', body: 'Новый ответ', data: { type: 'support' } })
  const receivers = (await sent()).map((push) => (push as { Token?: string }).Token)
  expect(receivers).toHaveLength(20)
  expect(receivers).toContain('phone')
  expect(receivers).not.toContain('old phone')
})

test('nobody waits for a notice, and one that fails leaves a line without the token', async () => {
  const limit = new AbortController()
  const timeout = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(limit.signal)
  channel.answer = () => undefined
  expect(await book()).toMatchObject({ status: 200 })
  await vi.waitFor(() => expect(channel.questions).toHaveLength(1))
  limit.abort()
  await finishNotices()
  timeout.mockRestore()

  channel.answer = () => ({ status: 403, body: { ok: false, description: 'bot was blocked: 1:account' } })
  expect(await book()).toMatchObject({ status: 200 })
  await finishNotices()
  await db.delete(telegramSettings)
  expect(await book()).toMatchObject({ status: 200 })
  await finishNotices()
  expect(warn.mock.calls.flat()).toEqual([
    'Telegram gave no usable answer: AbortError',
    'Telegram gave no usable answer: status 403',
    `A notice was not sent: account ${accountId} has no bot with a chat`,
  ])
})
