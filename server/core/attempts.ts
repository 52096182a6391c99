import { and, count, eq, gt, sql } from 'drizzle-orm'
import { attempts } from '../tables/core'
import type { Access } from './access'
import { db, Lock, type Queries } from './database'
import { Refusal } from './Refusal'
import type { ApiRequest } from './requests'

/** As many attempts within the time refuse the next one. */
interface Limit {
  kind: string
  attempts: number
  minutes: number
  /** What is told to whoever is refused. */
  refusal?: string
}

const tooManyRequests = (text = 'Слишком много запросов. Попробуйте через несколько минут') => new Refusal(429, text)

/** Lets only so many requests through, whatever becomes of them. */
export const limited = <Request extends ApiRequest>(access: Access<Request>, limit: Limit, keyOf: (request: ApiRequest) => string): Access<Request> => ({
  ...access,
  async admit(request) {
    await db.transaction((tx) => countAttempt(tx, limit, keyOf(request)))
    return access.admit(request)
  },
})

/** Counts an attempt against the limit, or refuses it. */
export async function countAttempt(tx: Queries, { kind, attempts: most, minutes, refusal }: Limit, key: string) {
  await lockAttempts(tx, kind, key)
  const since = sql`now() - make_interval(mins => ${minutes})`
  const [row] = await tx.select({ made: count() }).from(attempts).where(and(ofKey(kind, key), gt(attempts.CreatedAt, since)))
  if (row!.made >= most) throw tooManyRequests(refusal)
  await tx.insert(attempts).values({ Kind: kind, Key: key })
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

/** A password or code of somebody who is signed in already. */
export const judgeOwnGuess = <Result>(userId: string, judge: (tx: Queries) => Promise<Result | WrongGuess>) =>
  judgeGuess('own', userId, (tx, failures) => {
    if (failures >= MOST_FAILURES) throw tooManyRequests()
    return judge(tx)
  })

async function countFailures(tx: Queries, kind: string, key: string) {
  const failed = tx
    .select({ at: attempts.CreatedAt, latest: sql`max(${attempts.CreatedAt}) over ()`.as('latest') })
    .from(attempts)
    .where(ofKey(kind, key))
    .as('failed')
  return tx.$count(failed, sql`${failed.latest} > now() - interval '15 minutes' and ${failed.at} > ${failed.latest} - interval '15 minutes'`)
}

export async function forgetFailures(tx: Queries, kind: string, key: string) {
  await tx.delete(attempts).where(ofKey(kind, key))
}

const lockAttempts = (tx: Queries, kind: string, key: string) =>
  tx.execute(sql`select pg_advisory_xact_lock(${Lock.attempts}, hashtext(${`${kind} ${key}`}))`)

const ofKey = (kind: string, key: string) => and(eq(attempts.Kind, kind), eq(attempts.Key, key))
