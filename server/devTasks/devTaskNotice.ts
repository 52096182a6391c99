import { eq } from 'drizzle-orm'
import type { ApiRequest } from '../core/requests'
import { inRussian, type Translate } from '../core/translations'
import { messageChat, writeToUser } from '../notices/notices'
import type { devTasks } from '../tables/devTasks'
import { accounts } from '../tables/operator'

type DevTaskRow = typeof devTasks.$inferSelect

/**
 * Tells the account of what happens to a task, by the channels that it has chosen. Its author gets no letter about what he
 * has done himself.
 */
export async function notifyOfDevTask(
  change: Pick<ApiRequest, 'tx' | 'afterCommit'>,
  task: DevTaskRow,
  nameEvent: (translate: Translate) => string,
  { isByAuthor = false } = {},
) {
  if (!task.AccountId) return
  const [account] = await change.tx.select().from(accounts).where(eq(accounts.Id, task.AccountId))
  if (!account?.NotifyDevTaskChanges) return
  const describe = (translate: Translate) =>
    translate('{event}: {title}\nАвтор: {author}', { event: nameEvent(translate), title: task.Title, author: task.UserEmail })
  if (account.NotifyDevTaskChangesEmail && !isByAuthor) {
    await writeToUser(change, task.UserId, (translate) => ({
      subject: nameEvent(translate),
      text: translate('Здравствуйте!\n\n{notice}\n\nKorvalis', { notice: describe(translate) }),
    }))
  }
  if (account.NotifyDevTaskChangesTelegram) messageChat(change, account.Id, describe(inRussian))
}
