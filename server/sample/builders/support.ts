/*
 * Puts messages into a user's support chat and pictures onto those messages. A message finds its
 * thread through openThread, so the caller needs only the user; an attachment needs the id of a
 * message made before.
 */
import type { Queries } from '../../core/database'
import { openThread } from '../../support/threads'
import { newId } from '../../tables/ids'
import { supportAttachments, supportMessages } from '../../tables/support'
import { storeFile } from './storeFile'

type MessageFields = Partial<typeof supportMessages.$inferInsert>

/** A message in the user's own chat; he has written it himself, unless `AuthorIsAdmin`. */
export async function makeSupportMessage(tx: Queries, userId: string, fields: MessageFields = {}) {
  const Id = newId()
  // Setting AuthorIsAdmin alone leaves the user's id and name in place; name those too for an
  // answer from support.
  const author = { AuthorId: userId, AuthorName: 'Сергей Дорохов', AuthorIsAdmin: false }
  await tx.insert(supportMessages).values({ Id, ThreadId: await openThread(tx, userId), ...author, Body: 'Не печатается акт', ...fields })
  return Id
}

/** A picture sent with a message. */
export async function makeSupportAttachment(tx: Queries, messageId: string, { FileName = 'Экран.png', picture = Buffer.from('\x89PNG\r\n', 'latin1') } = {}) {
  const Id = newId()
  const StoredName = await storeFile(picture)
  // The size is taken from the bytes stored: the default picture has 6.
  await tx.insert(supportAttachments).values({ Id, MessageId: messageId, FileName, StoredName, SizeBytes: picture.length, IsImage: true })
  return Id
}
