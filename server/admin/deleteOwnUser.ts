import { eq } from 'drizzle-orm'
import { isOneOf } from '../core/lists'
import { lockAccount } from '../core/lockAccount'
import { Refusal } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { discardFiles } from '../files/uploads'
import { clearSessionCookie } from '../identity/sessions'
import { users } from '../tables/admin'
import { supportAttachments, supportMessages, supportThreads } from '../tables/support'
import { findUser, refuseLastAdministrator } from './users'

/** Somebody leaves for good, and his chat with support goes with him. What he did in the shop stays, under the name that it holds. */
export async function deleteOwnUser(request: UserRequest) {
  const { tx, caller, afterCommit } = request
  if (!caller.accountId) throw new Refusal(409, 'Нельзя удалить собственную учётную запись')
  await lockAccount(tx, caller.accountId)
  const user = await findUser(tx, caller.accountId, caller.userId, { lock: 'update' })
  await refuseLastAdministrator(tx, user)

  // Locked, so that no more files arrive: nobody would ever delete them.
  const threads = await tx.select({ Id: supportThreads.Id }).from(supportThreads).where(eq(supportThreads.UserId, user.Id)).for('update')
  const files = await tx
    .select({ storedName: supportAttachments.StoredName })
    .from(supportAttachments)
    .innerJoin(supportMessages, eq(supportMessages.Id, supportAttachments.MessageId))
    .where(isOneOf(supportMessages.ThreadId, threads.map((thread) => thread.Id)))
  await tx.delete(users).where(eq(users.Id, user.Id))
  afterCommit(() => clearSessionCookie(request))
  afterCommit(() => discardFiles(files))
}
