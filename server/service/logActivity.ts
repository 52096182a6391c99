import { sql } from 'drizzle-orm'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { maskIp, networkOf } from '../core/addresses'
import { addAttempt, guestLimit } from '../core/attempts'
import { db } from '../core/database'
import { inTurn } from '../core/inTurn'
import { logFailure } from '../core/logFailure'
import { isId } from '../tables/ids'
import { accounts, activityLogEntries } from '../tables/operator'

/** Logs every changing request with its result, refused and anonymous ones too. */
export function logActivity(server: FastifyInstance) {
  const writing = new Set<Promise<void>>()
  // onResponse would leave out those who hung up before the reply, and their change may be stored.
  server.addHook('onSend', async (request, reply) => {
    if (!isLogged(request)) return
    const entry = writeEntry(request, reply)
      .catch((error) => logFailure('An entry of the activity log was not stored', error))
      .finally(() => writing.delete(entry))
    writing.add(entry)
  })
  server.addHook('onClose', async () => {
    await Promise.all(writing)
  })
}

const PATH_LENGTH = 512
/** Anybody may send requests: without it anybody could fill the disk. */
const entriesOfGuests = guestLimit('guest entry')

const isLogged = ({ method, url, routeOptions, actor }: FastifyRequest) =>
  ['POST', 'PUT', 'PATCH', 'DELETE'].includes(method) && url.startsWith('/api/') && !routeOptions.config?.unlogged && !actor?.isRepetition

async function writeEntry(request: FastifyRequest, reply: FastifyReply) {
  const { caller, target } = request.actor ?? {}
  const isOfAccount = caller && caller.role !== 'SuperAdmin'
  const accountId = isOfAccount ? caller.accountId : (target?.accountId ?? (request.params as { accountId?: string }).accountId)
  const userName = [caller?.firstName, caller?.lastName].filter(Boolean).join(' ') || null
  const entry = {
    // The path may name an account that doesn't exist.
    AccountId: isId(accountId) ? sql`(select ${accounts.Id} from ${accounts} where ${accounts.Id} = ${accountId})` : null,
    UserId: caller?.userId,
    UserName: userName,
    UserEmail: caller?.email,
    UserRole: caller?.role,
    IsImpersonated: Boolean(caller?.operator),
    Method: request.method,
    Path: request.url.split('?', 1)[0]!.slice(0, PATH_LENGTH),
    Route: routeTemplate(request),
    StatusCode: reply.statusCode,
    DurationMs: Math.round(reply.elapsedTime),
    IpMasked: maskIp(request.ip),
    UserAgent: request.headers['user-agent']?.slice(0, 512),
  }
  const network = networkOf(request.ip)
  // A few at a time: those of a thousand requests at once would keep everybody waiting for the database.
  await inTurn(`log entries of ${request.asker}`, async () => {
    if (caller || (await addAttempt(db, entriesOfGuests, network))) await db.insert(activityLogEntries).values(entry)
  })
}

/** "api/accounts/{accountId}/modules"; null for a path that nothing answers. */
const routeTemplate = ({ routeOptions }: FastifyRequest) => routeOptions.url?.slice(1).replace(/:(\w+)/g, '{$1}') ?? null
