import { eq } from 'drizzle-orm'
import { type DevTaskNotificationSettings, devTaskNotices, type SupportNotificationSettings, supportNotices } from '../../records/settings'
import { readBody } from '../core/readBody'
import type { AccountRequest, UserRequest } from '../core/requests'
import { canSendLetters } from '../notices/letters'
import { findBot } from '../notices/telegram'
import { users } from '../tables/admin'
import { accounts } from '../tables/operator'

export async function showDevTaskNotices({ tx, accountId }: AccountRequest): Promise<DevTaskNotificationSettings> {
  const [switches] = await tx
    .select({
      NotifyDevTaskChanges: accounts.NotifyDevTaskChanges,
      NotifyDevTaskChangesEmail: accounts.NotifyDevTaskChangesEmail,
      NotifyDevTaskChangesTelegram: accounts.NotifyDevTaskChangesTelegram,
    })
    .from(accounts)
    .where(eq(accounts.Id, accountId))
  const bot = await findBot(tx, accountId)
  return { ...switches!, IsSmtpConfigured: await canSendLetters(tx), IsTelegramConfigured: Boolean(bot?.ChatId) }
}

export async function changeDevTaskNotices(request: AccountRequest) {
  const { tx, accountId, body } = request
  await tx.update(accounts).set(readBody(devTaskNotices, body)).where(eq(accounts.Id, accountId))
  return showDevTaskNotices(request)
}

const supportSwitches = { NotifySupportMessages: users.NotifySupportMessages }

export async function showSupportNotices({ tx, caller }: UserRequest): Promise<SupportNotificationSettings> {
  const [switches] = await tx.select(supportSwitches).from(users).where(eq(users.Id, caller.userId))
  return switches!
}

export async function changeSupportNotices({ tx, caller, body }: UserRequest): Promise<SupportNotificationSettings> {
  const [switches] = await tx.update(users).set(readBody(supportNotices, body)).where(eq(users.Id, caller.userId)).returning(supportSwitches)
  return switches!
}
