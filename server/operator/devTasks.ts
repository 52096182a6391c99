/*
 * Turns a submitted form into a devTasks row, tells of it and answers with the task as its author
 * may see it. The checks come first and throw a Refusal, so neither a row nor a notice comes of a
 * request that breaks a rule.
 */
import { attachmentExtensions, DEV_TASK_DESCRIPTION_LENGTH, DEV_TASK_TITLE_LENGTH, type DevTask, newDevTask } from '../../records/operator'
import { readBody } from '../core/readBody'
import { Refusal, refuseTooLong } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { devTasks } from '../tables/operator'
import { notifyOfDevTask } from './devTaskNotice'
import { hasAcceptedExtension } from './hasAcceptedExtension'

/** An improvement request: whoever is signed in may file one. */
export async function addDevTask(request: UserRequest): Promise<DevTask> {
  const { tx, caller, body, files } = request
  // The attachment is optional. Without one, both of its columns stay null, and the reply derives
  // HasAttachment from that.
  const [attachment] = files
  const { Title, Description } = readBody(newDevTask, body)
  refuseTooLong(Title, DEV_TASK_TITLE_LENGTH)
  refuseTooLong(Description, DEV_TASK_DESCRIPTION_LENGTH)
  if (attachment && !hasAcceptedExtension(attachment.name)) {
    throw new Refusal(400, `Такой формат вложения не принимаем. Можно: ${attachmentExtensions.join(', ')}`)
  }
  // Comes after the format check, so that nobody shrinks a file that wouldn't be accepted anyway.
  if (attachment?.isTooLarge) throw new Refusal(400, 'Вложение больше 10 МБ')

  // The author and account come from the session, not from the form, so nobody can file a task in
  // another's name.
  const [task] = await tx
    .insert(devTasks)
    .values({
      AccountId: caller.accountId,
      UserId: caller.userId,
      UserEmail: caller.email,
      Title,
      Description,
      AttachmentName: attachment?.name,
      AttachmentFile: attachment?.storedName,
    })
    .returning()
  await notifyOfDevTask(request, task!, 'Новая доработка')
  // The row holds just the account's id; its name has to come from the caller.
  return toDevTask(task!, caller.accountName)
}

/** As its author sees it: without the operator's notes. */
const toDevTask = (row: typeof devTasks.$inferSelect, accountName: string | null): DevTask => ({
  Id: row.Id,
  Title: row.Title,
  Description: row.Description,
  Status: row.Status,
  RejectionComment: row.RejectionComment,
  AdminNotes: null,
  UserEmail: row.UserEmail,
  AccountName: accountName,
  CreatedAt: row.CreatedAt,
  CompletedAt: row.CompletedAt,
  HasAttachment: row.AttachmentFile !== null,
  AttachmentName: row.AttachmentName,
})
