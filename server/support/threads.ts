import { and, desc, eq, isNotNull, isNull, sql } from 'drizzle-orm'
import type { SupportThread } from '../../records/support'
import { type Caller, displayName } from '../core/caller'
import type { Queries } from '../core/database'
import { Refusal } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { withdrawLetters } from '../notices/notices'
import { users } from '../tables/admin'
import { isId } from '../tables/ids'
import { accounts } from '../tables/operator'
import { supportAttachments, supportMessages, supportThreads } from '../tables/support'
import { tellThreadRead } from './events'

export async function showMyThread({ tx, caller }: UserRequest) {
  if (isSupport(caller)) throw new Refusal(403, 'У суперадминистратора нет собственного треда поддержки')
  return readThread(tx, await openThread(tx, caller.userId))
}

/** The user's chat, which begins with the first look at it. Gives back its id. */
export async function openThread(tx: Queries, userId: string) {
  await tx.insert(supportThreads).values({ UserId: userId }).onConflictDoNothing()
  const [thread] = await tx.select().from(supportThreads).where(eq(supportThreads.UserId, userId))
  return thread!.Id
}

export async function listThreads({ tx }: UserRequest) {
  const { query, last } = selectThreads(tx)
  const rows = await query.where(isNotNull(last.Id)).orderBy(desc(last.CreatedAt), desc(last.Id))
  return rows.map(toThread)
}

export async function showThread(request: UserRequest) {
  const { Id } = await findThread(request)
  return readThread(request.tx, Id)
}

async function readThread(tx: Queries, threadId: string) {
  const [row] = await selectThreads(tx).query.where(eq(supportThreads.Id, threadId))
  return toThread(row!)
}

const PREVIEW_LENGTH = 100

function selectThreads(tx: Queries) {
  const last = tx
    .select({ Id: supportMessages.Id, Body: supportMessages.Body, AuthorIsAdmin: supportMessages.AuthorIsAdmin, CreatedAt: supportMessages.CreatedAt })
    .from(supportMessages)
    .where(eq(supportMessages.ThreadId, supportThreads.Id))
    .orderBy(desc(supportMessages.CreatedAt), desc(supportMessages.Id))
    .limit(1)
    .as('last')
  const firstFile = sql`(select ${supportAttachments.FileName} from ${supportAttachments}
    where ${supportAttachments.MessageId} = ${last.Id} order by ${supportAttachments.Id} limit 1)`

  const query = tx
    .select({
      Id: supportThreads.Id,
      FirstName: users.FirstName,
      LastName: users.LastName,
      Email: users.Email,
      Role: users.Role,
      AccountName: accounts.Name,
      UnreadCount: tx.$count(supportMessages, and(eq(supportMessages.ThreadId, supportThreads.Id), isUnread({ fromSupport: false }))),
      Preview: sql<string | null>`left(coalesce(nullif(${last.Body}, ''), ${firstFile}), ${PREVIEW_LENGTH}::int)`,
      IsLastFromAdmin: last.AuthorIsAdmin,
      LastAt: last.CreatedAt,
    })
    .from(supportThreads)
    .innerJoin(users, eq(users.Id, supportThreads.UserId))
    .leftJoin(accounts, eq(accounts.Id, users.AccountId))
    .leftJoinLateral(last, sql`true`)
    .$dynamic()
  return { query, last }
}

type ThreadRow = Awaited<ReturnType<typeof selectThreads>['query']>[number]

const toThread = (row: ThreadRow): SupportThread => ({
  Id: row.Id,
  UserName: displayName({ firstName: row.FirstName, lastName: row.LastName, email: row.Email }),
  UserEmail: row.Email,
  UserRole: row.Role,
  AccountName: row.AccountName,
  UnreadCount: row.UnreadCount,
  LastMessagePreview: row.Preview?.replace(/\s+/g, ' ') ?? null,
  LastMessageFromAdmin: row.IsLastFromAdmin ?? false,
  LastMessageAt: row.LastAt,
})

/** The operator answers for support; while he works as a user, he is that user. */
export const isSupport = (caller: Caller) => caller.role === 'SuperAdmin'

/** The chat that the path names, for its owner and for support. Locked, it stays, and its changes come one after the other. */
export async function findThread({ tx, caller, params: { threadId } }: UserRequest, { lock = false } = {}) {
  const query = tx.select().from(supportThreads).where(eq(supportThreads.Id, isId(threadId) ? threadId : sql`null`))
  const [thread] = await (lock ? query.for('no key update') : query)
  if (!thread) throw new Refusal(404, 'Тред не найден')
  refuseStranger(caller, thread)
  return thread
}

export function refuseStranger(caller: Caller, { UserId }: Pick<typeof supportThreads.$inferSelect, 'UserId'>) {
  if (!isSupport(caller) && UserId !== caller.userId) throw new Refusal(403, 'Чужой тред поддержки')
}

export const isUnread = ({ fromSupport }: { fromSupport: boolean }) =>
  and(eq(supportMessages.AuthorIsAdmin, fromSupport), isNull(supportMessages.ReadByRecipientAt))

/** Marks what the other side has written. */
export async function markThreadRead(request: UserRequest) {
  const { tx, caller } = request
  const { Id } = await findThread(request, { lock: true })
  // An operator who works as the user has seen the messages, not the user.
  if (caller.operator) return
  const { rowCount } = await tx
    .update(supportMessages)
    .set({ ReadByRecipientAt: sql`now()` })
    .where(and(eq(supportMessages.ThreadId, Id), isUnread({ fromSupport: !isSupport(caller) })))
  if (!isSupport(caller)) await withdrawLetters(tx, Id)
  if (rowCount) await tellThreadRead(tx, Id, isSupport(caller) ? 'support' : 'user')
}

/** What the caller hasn't read: for support the messages of all chats. */
export async function countUnread({ tx, caller }: UserRequest) {
  if (isSupport(caller)) return tx.$count(supportMessages, isUnread({ fromSupport: false }))
  const ownThread = tx.select({ Id: supportThreads.Id }).from(supportThreads).where(eq(supportThreads.UserId, caller.userId))
  return tx.$count(supportMessages, and(eq(supportMessages.ThreadId, ownThread), isUnread({ fromSupport: true })))
}
