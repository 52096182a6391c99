import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import type { TelegramSettings } from '../../records/settings'
import { db } from '../core/database'
import { settings } from '../core/settings'
import { makeUser } from '../sample/builders/admin'
import { makeBot } from '../sample/builders/settings'
import { telegramSettings } from '../tables/settings'
import { answerAsTelegram } from '../testing/answerAsTelegram'
import { openShop } from '../testing/openShop'
import { useStandIn } from '../testing/standIn'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()
const telegram = useStandIn()

let administrator: SignedIn
let accountId: string
let operator: SignedIn
let employee: SignedIn

beforeAll(async () => {
  settings.telegramUrl = telegram.address
  operator = await signIn(await makeUser(db, null))
})
beforeEach(async () => {
  telegram.answer = answerAsTelegram
  await db.delete(telegramSettings)
  const shop = await openShop()
  ;({ administrator, accountId } = shop)
  employee = await shop.signInEmployee()
})

const path = 'account-settings/telegram'

test.each([
  { who: 'an account', user: () => administrator, other: () => operator, path, check: 'check', otherPath: 'system-settings/telegram' },
  { who: 'the service', user: () => operator, other: () => administrator, path: 'system-settings/telegram', check: 'check-updates', otherPath: path },
])('$who connects a bot of its own to the chat that has written last', async ({ user, other, path, check, otherPath }) => {
  expect(await user().post(`${path}/${check}`)).toMatchObject({ status: 400, errors: ['Сначала сохраните bot token'] })
  const saved = await user().put(path, { BotToken: ' 7712:AAk-b_9 ' })
  expect(saved.content).toEqual({ HasBotToken: true, BotUsername: 'garage_7712_bot', ChatId: null })
  expect(await user().post(`${path}/test`)).toMatchObject({ status: 400, errors: ['Telegram не настроен'] })
  const connected = { HasBotToken: true, BotUsername: 'garage_7712_bot', ChatId: '-1001234567890' }
  expect((await user().post(`${path}/${check}`)).content).toEqual(connected)
  expect(await user().post(`${path}/test`)).toMatchObject({ status: 200, content: null })
  expect(JSON.parse(telegram.questions.at(-1)!.body)).toMatchObject({ chat_id: '-1001234567890' })

  expect((await user().get(path)).content).toEqual(connected)
  expect((await other().get<TelegramSettings>(otherPath)).content.HasBotToken).toBe(false)
  // The first chat may have been a stranger's.
  expect((await user().put<TelegramSettings>(path, { BotToken: '7712:AAk-b_9' })).content.ChatId).toBeNull()
  expect(await db.$count(telegramSettings)).toBe(1)
})

describe('a bot stays as it was', () => {
  test.each([
    ['', 400, 'Bot token не может быть пустым'],
    ['77/../sendMessage', 400, 'Невалидный bot token — Telegram API вернул ошибку'],
    ['401:secret', 400, 'Невалидный bot token — Telegram API вернул ошибку'],
    ['429:secret', 424, 'Telegram не отвечает. Попробуйте позже'],
    ['502:secret', 424, 'Telegram не отвечает. Попробуйте позже'],
    ['409:secret', 424, 'Telegram: ошибка Refused: •••'],
  ])('after the token "%s"', async (BotToken, status, error) => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    await makeBot(db, accountId)
    expect(await administrator.put(path, { BotToken })).toMatchObject({ status, errors: [error] })
    expect((await administrator.get(path)).content).toEqual({ HasBotToken: true, BotUsername: 'garage_bot', ChatId: '4120' })
    expect(warn.mock.calls.join()).not.toContain('secret')
    warn.mockRestore()
  })

  test.each([
    ['getMe', { username: {} }],
    ['getMe', { username: 'garage\0bot' }],
    ['getUpdates', null],
    ['getUpdates', { message: 'hello' }],
  ])('where Telegram answers %s with %j', async (method, result) => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    await makeBot(db, accountId)
    telegram.answer = () => ({ body: { ok: true, result } })
    const sending = method === 'getMe' ? administrator.put(path, { BotToken: '7712:new' }) : administrator.post(`${path}/check`)
    expect(await sending).toMatchObject({ status: 424, errors: ['Telegram не отвечает. Попробуйте позже'] })
    expect((await administrator.get(path)).content).toEqual({ HasBotToken: true, BotUsername: 'garage_bot', ChatId: '4120' })
    warn.mockRestore()
  })

  test('while another one takes its place during the check', async () => {
    await makeBot(db, accountId, { ChatId: null })
    telegram.answer = async (question) => {
      if (question.path.endsWith('getUpdates')) await administrator.put(path, { BotToken: '7713:new' })
      return answerAsTelegram(question)
    }
    await administrator.post(`${path}/check`)
    expect((await administrator.get(path)).content).toEqual({ HasBotToken: true, BotUsername: 'garage_7713_bot', ChatId: null })
  })
})

test("an account's channels are its administrators' own", async () => {
  expect(await operator.get(`${path}?accountId=${accountId}`)).toMatchObject({ status: 400, errors: ['AccountId отсутствует в токене'] })
  expect(await employee.get(path)).toMatchObject({ status: 403, errors: ['Нет доступа к разделу'] })
  expect(await administrator.get('system-settings/telegram')).toMatchObject({ status: 403 })
})
