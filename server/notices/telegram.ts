import { eq, isNull } from 'drizzle-orm'
import { callService, serviceFailure } from '../core/callService'
import type { Queries } from '../core/database'
import { decrypt } from '../core/encryption'
import { Refusal } from '../core/Refusal'
import { settings } from '../core/settings'
import { telegramSettings } from '../tables/settings'

/** The bot of an account or, without one, the service's own. */
export async function findBot(tx: Queries, accountId: string | null) {
  const [bot] = await tx
    .select()
    .from(telegramSettings)
    .where(accountId ? eq(telegramSettings.AccountId, accountId) : isNull(telegramSettings.AccountId))
  return bot
}

const noAnswer = 'Telegram не отвечает. Попробуйте позже'

/** Asks Telegram in the name of a bot, and gives back what it has found. Whatever goes wrong is a refusal, and in the log. */
export async function askTelegram(botToken: string, method: string, question: object = {}): Promise<unknown> {
  const { status, content } = await callService('Telegram', `${settings.telegramUrl}/bot${botToken}/${method}`, { body: question }).catch(() => {
    throw new Refusal(424, noAnswer)
  })
  const { ok, result, description } = Object(content) as { ok?: unknown; result?: unknown; description?: unknown }
  if (ok === true) return result
  const cause = `status ${status}`
  if (status === 401 || status === 404) throw serviceFailure('Telegram', cause, 'Невалидный bot token — Telegram API вернул ошибку', 400)
  if (status === 429 || status >= 500 || typeof description !== 'string') throw serviceFailure('Telegram', cause, noAnswer)
  throw serviceFailure('Telegram', cause, `Telegram: ошибка ${description.replaceAll(botToken, '•••')}`)
}

/** Telegram has answered with success, but with something that we can't read. */
export const telegramConfused = () => serviceFailure('Telegram', 'an unknown result', noAnswer)

/** The text is plain: what a visitor has typed into a form is no markup. */
export const sendMessage = (bot: { BotToken: string }, chatId: string, text: string) =>
  askTelegram(decrypt(bot.BotToken), 'sendMessage', { chat_id: chatId, text })
