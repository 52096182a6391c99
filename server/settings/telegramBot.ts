import { and, eq } from 'drizzle-orm'
import { botToken, type TelegramSettings } from '../../records/settings'
import { db } from '../core/database'
import { decrypt, encrypt } from '../core/encryption'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { askTelegram, findBot, sendMessage, telegramConfused } from '../notices/telegram'
import { telegramSettings } from '../tables/settings'

/** About the bot of an account or, without one, the service's own. */
type BotRequest = UserRequest & { accountId?: string | null }

export const showBot = async ({ tx, accountId = null }: BotRequest) => toSettings(await findBot(tx, accountId))

const toSettings = (bot: Awaited<ReturnType<typeof findBot>>): TelegramSettings => ({
  HasBotToken: bot !== undefined,
  BotUsername: bot?.BotUsername ?? null,
  ChatId: bot?.ChatId ?? null,
})

/** The chat has to be found anew, even for the same bot: there is no other way to another chat. */
export async function changeBot({ accountId = null, body }: BotRequest) {
  const { BotToken: token } = readBody(botToken, body)
  // Anything else could lead the request to another address.
  if (!/^\d+:[\w-]+$/.test(token)) throw new Refusal(400, 'Невалидный bot token — Telegram API вернул ошибку')
  const { username } = Object(await askTelegram(token, 'getMe')) as { username?: unknown }
  const BotUsername = String(username ?? '')
  if (!/^\w*$/.test(BotUsername)) throw telegramConfused()
  const bot = { BotToken: encrypt(token), BotUsername: BotUsername || null, ChatId: null }
  const [stored] = await db
    .insert(telegramSettings)
    .values({ AccountId: accountId, ...bot })
    .onConflictDoUpdate({ target: telegramSettings.AccountId, set: bot })
    .returning()
  return toSettings(stored)
}

/** Takes the chat from which somebody has written to the bot last. */
export async function findChat({ accountId = null }: BotRequest) {
  const bot = await findBot(db, accountId)
  if (!bot) throw new Refusal(400, 'Сначала сохраните bot token')
  // Without an offset Telegram begins with the oldest.
  const updates = await askTelegram(decrypt(bot.BotToken), 'getUpdates', { offset: -100 })
  if (!Array.isArray(updates)) throw telegramConfused()
  const chatId = updates.map(chatOf).findLast((id) => id !== undefined)
  if (chatId !== undefined) {
    await db
      .update(telegramSettings)
      .set({ ChatId: String(chatId) })
      // Another bot may have taken its place meanwhile.
      .where(and(eq(telegramSettings.Id, bot.Id), eq(telegramSettings.BotToken, bot.BotToken)))
  }
  return toSettings(await findBot(db, accountId))
}

/** Where a message was written; other updates have none. */
function chatOf(update: { message?: { chat?: { id?: unknown } } } | null) {
  const id = update?.message?.chat?.id
  return Number.isSafeInteger(id) ? id : undefined
}

export async function testBot({ accountId = null }: BotRequest) {
  const bot = await findBot(db, accountId)
  if (!bot?.ChatId) throw new Refusal(400, 'Telegram не настроен')
  await sendMessage(bot, bot.ChatId, 'Тестовое сообщение Korvalis: уведомления приходят в этот чат.').catch(() => {
    throw new Refusal(424, 'Не удалось отправить тестовое сообщение')
  })
}
