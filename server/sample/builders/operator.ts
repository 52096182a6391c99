import type { Queries } from '../../core/database'
import { createAccount } from '../../operator/accounts'
import { openThread } from '../../support/threads'
import { usageEvents } from '../../tables/identity'
import { newId } from '../../tables/ids'
import { activityLogEntries, demoRequests, devTaskComments, devTasks, supportAttachments, supportMessages } from '../../tables/operator'
import { NO_PASSWORD, uniqueAddress } from './admin'
import { storeFile } from './storeFile'

interface AccountFields {
  name?: string
  email?: string
  phone?: string
  administrator?: { firstName?: string; lastName?: string; email?: string; passwordHash?: string; isEmailConfirmed?: boolean }
}

export function makeAccount(tx: Queries, { administrator, ...fields }: AccountFields = {}) {
  return createAccount(tx, {
    name: 'Гараж на Лесной',
    email: uniqueAddress('garage'),
    phone: '+7 495 000-00-00',
    ...fields,
    administrator: {
      firstName: 'Ольга',
      lastName: 'Климова',
      email: uniqueAddress('klimova'),
      passwordHash: NO_PASSWORD,
      isEmailConfirmed: true,
      ...administrator,
    },
  })
}

interface DevTaskFields extends Partial<typeof devTasks.$inferInsert> {
  attachment?: Buffer
}

/** With `attachment` also its file, which needs a name. */
export async function makeDevTask(tx: Queries, accountId: string, { attachment, ...fields }: DevTaskFields = {}) {
  const Id = newId()
  const AttachmentFile = attachment && (await storeFile(attachment))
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

type MessageFields = Partial<typeof supportMessages.$inferInsert>

/** A message in the user's own chat; he has written it himself, unless `AuthorIsAdmin`. */
export async function makeSupportMessage(tx: Queries, userId: string, fields: MessageFields = {}) {
  const Id = newId()
  const author = { AuthorId: userId, AuthorName: 'Сергей Дорохов', AuthorIsAdmin: false }
  await tx.insert(supportMessages).values({ Id, ThreadId: await openThread(tx, userId), ...author, Body: 'Не печатается акт', ...fields })
  return Id
}

/** A picture sent with a message. */
export async function makeSupportAttachment(tx: Queries, messageId: string, { FileName = 'Экран.png', picture = Buffer.from('\x89PNG\r\n', 'latin1') } = {}) {
  const Id = newId()
  const StoredName = await storeFile(picture)
  await tx.insert(supportAttachments).values({ Id, MessageId: messageId, FileName, StoredName, SizeBytes: picture.length, IsImage: true })
  return Id
}

/** What a user has done on a screen. Opens the order list, unless something else is named. */
export async function makeUsageEvent(tx: Queries, accountId: string, UserId: string, fields: Partial<typeof usageEvents.$inferInsert> = {}) {
  const Id = newId()
  const OccurredAt = fields.CreatedAt ?? new Date().toISOString()
  await tx.insert(usageEvents).values({ Id, AccountId: accountId, UserId, EventType: 'page_view', Path: '/accounts/{id}/orders', OccurredAt, ...fields })
  return Id
}

/** An employee has created a work order, unless something else is named. */
export async function makeLogEntry(tx: Queries, accountId: string | null, fields: Partial<typeof activityLogEntries.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(activityLogEntries).values({
    Id,
    AccountId: accountId,
    UserId: newId(),
    UserName: 'Сергей Дорохов',
    UserEmail: 'dorohov@example.com',
    UserRole: 'Employee',
    IsImpersonated: false,
    Method: 'POST',
    Path: `/api/accounts/${accountId}/auto-service-orders`,
    Route: 'api/accounts/{accountId}/auto-service-orders',
    StatusCode: 200,
    DurationMs: 20,
    ...fields,
  })
  return Id
}

export async function makeDemoRequest(tx: Queries, fields: Partial<typeof demoRequests.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(demoRequests).values({ Id, Name: 'Глеб', Phone: '+7 900 555-01-02', ...fields })
  return Id
}
