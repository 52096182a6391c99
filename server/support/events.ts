import { eq } from 'drizzle-orm'
import type { Caller } from '../core/caller'
import { db } from '../core/database'
import { hubEvent } from '../notices/hubEvents'
import { supportMessages, supportThreads } from '../tables/support'
import { withAttachments } from './withAttachments'

/** Events of a chat go to its owner and to every operator, the author's own tabs included. */
const goesToBothSides = (ownerId: string) => (user: Caller) => user.role === 'SuperAdmin' || user.userId === ownerId

export const tellMessageAdded = hubEvent('SupportMessageAdded', async (messageId: string) => {
  const [row] = await db
    .select({ message: supportMessages, ownerId: supportThreads.UserId })
    .from(supportMessages)
    .innerJoin(supportThreads, eq(supportThreads.Id, supportMessages.ThreadId))
    .where(eq(supportMessages.Id, messageId))
  return row && { arguments: await withAttachments(db, [row.message]), goesTo: goesToBothSides(row.ownerId) }
})

export const tellThreadRead = hubEvent('SupportThreadRead', (threadId: string, reader: 'support' | 'user') => ofThread(threadId, reader === 'support'))

export const tellMessageEdited = hubEvent('SupportMessageEdited', (threadId: string, messageId: string) => ofThread(threadId, messageId))

async function ofThread(threadId: string, detail: unknown) {
  const [thread] = await db.select().from(supportThreads).where(eq(supportThreads.Id, threadId))
  return thread && { arguments: [threadId, detail], goesTo: goesToBothSides(thread.UserId) }
}
