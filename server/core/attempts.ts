import { and, eq, gt, inArray, lt, sql } from 'drizzle-orm'
import { attempts } from '../tables/core'
import { newId } from '../tables/ids'
import { type Access, user } from './access'
import { findHolder } from './caller'
import { db, Lock, type Queries } from './database'
import { inTurn } from './inTurn'
import { Refusal } from './Refusal'
import type { ApiRequest } from './requests'
import { settings } from './settings'

/** As many attempts within the time refuse the next one. */
interface Limit {
  kind: string
  attempts: number
  minutes: number
  /** What is told to whoever is refused. */
  refusal?: string
}

/** What one address may send without a sign-in. */
export const guestLimit = (kind: string): Limit => ({
  kind,
  minutes: 5,
  get attempts() {
    return settings.authRequestLimit || Infinity
  },
})

const tooManyRequests = (text = 'Слишком много запросов. Попробуйте через несколько минут') => new Refusal(429, text)

/** Lets only so many requests through, whatever becomes of them. */
export const limited = <Request extends ApiRequest>(access: Access<Request>, limit: Limit, keyOf: (request: ApiRequest) => string): Access<Request> => ({
  ...access,
  async admit(request) {
    // First, so that nobody uses up a limit with a token that no longer counts.
    const admitted = await access.admit(request)
    const key = keyOf(request)
    // One at a time: hundreds that wait for the lock would take the database's connections from everybody.
    await inTurn(`${limit.kind} ${key}`, () => db.transaction((tx) => countAttempt(tx, limit, key)), 1)
    return admitted
  },
})

/** The same for signed-in users, each for himself. */
export const limitedUser = (limit: Limit) => limited(user, limit, ({ token }) => findHolder(token) ?? '')

/** Whoever writes to support or to a task. */
export const writer = limitedUser({ kind: 'message', attempts: 100, minutes: 10 })

/** Counts an attempt against the limit, or refuses it. */
export async function countAttempt(tx: Queries, limit: Limit, key: string) {
  // Looked up first without the lock: whoever is refused anyway needn't wait for it.
  if (await isReached(tx, limit, key)) throw tooManyRequests(limit.refusal)
  await lockAttempts(tx, limit.kind, key)
  if (!(await addAttempt(tx, limit, key))) throw tooManyRequests(limit.refusal)
}

/** Adds an attempt while the limit allows it, and gives back its id. Without the lock some more may slip past when they come at once. */
export async function addAttempt(tx: Queries, limit: Limit, key: string) {
  if (await isReached(tx, limit, key)) return undefined
  const Id = newId()
  await tx.insert(attempts).values({ Id, Kind: limit.kind, Key: key })
  return Id
}

async function isReached(tx: Queries, { kind, attempts: most, minutes }: Limit, key: string) {
  const since = sql`now() - make_interval(mins => ${minutes})`
  return (await tx.$count(attempts, and(ofKey(kind, key), gt(attempts.CreatedAt, since)))) >= most
}

/** A wrong password or code: a refusal that counts as a failure. */
export class WrongGuess extends Refusal {}

/** So many failures within 15 minutes close the door until the last of them is 15 minutes old. */
export const MOST_FAILURES = 10

/**
 * Judges a guess while no other guess with the same key is judged, so that many at once can't slip past the limit.
 * The judgement learns how many have failed lately; a WrongGuess that it gives back is counted and refuses the request.
 */
export async function judgeGuess<Result>(kind: string, key: string, judge: (tx: Queries, failures: number) => Promise<Result | WrongGuess>) {
  const judgement = await db.transaction(async (tx) => {
    await lockAttempts(tx, kind, key)
    const result = await judge(tx, await countFailures(tx, kind, key))
    if (result instanceof WrongGuess) await tx.insert(attempts).values({ Kind: kind, Key: key })
    return result
  })
  if (judgement instanceof WrongGuess) throw judgement
  return judgement
}

const OWN_GUESS = 'own'

/** A password or code of somebody who is signed in already. */
export const judgeOwnGuess = <Result>(userId: string, judge: (tx: Queries) => Promise<Result | WrongGuess>) =>
  judgeGuess(OWN_GUESS, userId, (tx, failures) => {
    if (failures >= MOST_FAILURES) throw tooManyRequests()
    return judge(tx)
  })

/**
 * Counts a guess as wrong before it is judged, where that takes long: many at once would otherwise all be judged.
 * Gives back what forgets it once it has turned out right.
 */
export async function countOwnGuess(userId: string) {
  const guess = newId()
  await judgeOwnGuess(userId, (tx) => tx.insert(attempts).values({ Id: guess, Kind: OWN_GUESS, Key: userId }))
  return (tx: Queries) => tx.delete(attempts).where(eq(attempts.Id, guess))
}

async function countFailures(tx: Queries, kind: string, key: string) {
  const failed = tx
    .select({ at: attempts.CreatedAt, latest: sql`max(${attempts.CreatedAt}) over ()`.as('latest') })
    .from(attempts)
    .where(ofKey(kind, key))
    .as('failed')
  return tx.$count(failed, sql`${failed.latest} > now() - interval '15 minutes' and ${failed.at} > ${failed.latest} - interval '15 minutes'`)
}

export async function forgetFailures(tx: Queries, kinds: string[], key: string) {
  await tx.delete(attempts).where(and(inArray(attempts.Kind, kinds), eq(attempts.Key, key)))
}

const lockAttempts = (tx: Queries, kind: string, key: string) =>
  tx.execute(sql`select pg_advisory_xact_lock(${Lock.attempts}, hashtext(${`${kind} ${key}`}))`)

/** Leaves out attempts dated in the future by a clock that has been set right since: they would count until then. */
const ofKey = (kind: string, key: string) => and(eq(attempts.Kind, kind), eq(attempts.Key, key), lt(attempts.CreatedAt, sql`clock_timestamp() + interval '1 minute'`))
