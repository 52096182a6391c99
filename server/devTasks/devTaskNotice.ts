import { eq } from 'drizzle-orm'
import type { ApiRequest } from '../core/requests'
import { messageChat, writeToUser } from '../notices/notices'
import type { devTasks } from '../tables/devTasks'
import { accounts } from '../tables/operator'

type DevTaskRow = typeof devTasks.$inferSelect

/**
 * Tells the account of what happens to a task, by the channels that it has chosen. Its author gets no letter about what he
 * has done himself.
 */
export async function notifyOfDevTask(change: Pick<ApiRequest, 'tx' | 'afterCommit'>, task: DevTaskRow, event: string, { isByAuthor = false } = {}) {
  if (!task.AccountId) return
  const [account] = await change.tx.select().from(accounts).where(eq(accounts.Id, task.AccountId))
  if (!account?.NotifyDevTaskChanges) return
  const text = `${event}: ${task.Title}\nАвтор: ${task.UserEmail}`
  if (account.NotifyDevTaskChangesEmail && !isByAuthor) await writeToUser(change, task.UserId, { subject: event, text: `Здравствуйте!\n\n${text}\n\nKorvalis` })
  if (account.NotifyDevTaskChangesTelegram) messageChat(change, account.Id, text)
}
