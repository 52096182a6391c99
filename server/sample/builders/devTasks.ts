/*
 * Inserts development tasks and the comments on them, each with an optional file. The file goes to
 * disk before the row that names it, and a rollback of the transaction does not take it away
 * again.
 */
import type { Queries } from '../../core/database'
import { devTaskComments, devTasks } from '../../tables/devTasks'
import { newId } from '../../tables/ids'
import { storeFile } from './storeFile'

interface DevTaskFields extends Partial<typeof devTasks.$inferInsert> {
  attachment?: Buffer
}

/** With `attachment` also its file, which needs a name. */
export async function makeDevTask(tx: Queries, accountId: string, { attachment, ...fields }: DevTaskFields = {}) {
  const Id = newId()
  // Without an attachment this stays undefined and nothing is written. An empty buffer still
  // counts as one and is stored.
  const AttachmentFile = attachment && (await storeFile(attachment))
  // The id belongs to no user row; name UserId where the author has to exist.
  const author = { UserId: newId(), UserEmail: 'klimova@example.com' }
  await tx.insert(devTasks).values({ Id, AccountId: accountId, ...author, Title: 'Печать этикеток', Description: '', AttachmentFile, ...fields })
  return Id
}

interface DevTaskCommentFields extends Partial<typeof devTaskComments.$inferInsert> {
  image?: Buffer
}

/** Without other fields it is the operator's. */
export async function makeDevTaskComment(tx: Queries, taskId: string, { image, ...fields }: DevTaskCommentFields = {}) {
  const Id = newId()
  const ImageFile = image && (await storeFile(image))
  const author = { UserId: newId(), UserDisplayName: 'Поддержка', UserEmail: 'support@example.com' }
  await tx.insert(devTaskComments).values({ Id, DevTaskId: taskId, ...author, Text: '<p>Посмотрим на этой неделе</p>', ImageFile, ...fields })
  return Id
}
