import type { Queries } from '../../core/database'
import { encrypt } from '../../core/encryption'
import { newId } from '../../tables/ids'
import { smtpSettings, telegramSettings } from '../../tables/settings'

interface BotFields extends Partial<Omit<typeof telegramSettings.$inferInsert, 'BotToken'>> {
  token?: string
}

/** The bot of an account, or the service's own, with the chat that it writes to. */
export async function makeBot(tx: Queries, accountId: string | null, { token = '7700:sample', ...fields }: BotFields = {}) {
  const Id = newId()
  await tx.insert(telegramSettings).values({ Id, AccountId: accountId, BotToken: encrypt(token), BotUsername: 'garage_bot', ChatId: '4120', ...fields })
  return Id
}

/** The service's mail server; a later one takes its place. */
export async function setMailServer(tx: Queries, { Password, ...fields }: Partial<typeof smtpSettings.$inferInsert> & { Port: number }) {
  const server = { Host: 'localhost', UseSsl: false, Username: '', FromEmail: '', FromName: 'Korvalis', ...fields, Password: Password ? encrypt(Password) : null }
  await tx.insert(smtpSettings).values(server).onConflictDoUpdate({ target: smtpSettings.Id, set: server })
}
