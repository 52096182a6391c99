import { sql } from 'drizzle-orm'
import { setTimeout as wait } from 'node:timers/promises'
import { db, outageIn } from './database'
import { settings } from './settings'

const RETRY_MS = 2000

let isOut = false

/** Logs what has gone wrong. Of an outage of the database one line tells, and one of its end, however much fails by it. */
export function logFailure(what: string, error: unknown) {
  const outage = outageIn(error)
  if (!outage) console.error(`${now()} ${what}:`, error)
  else if (!isOut) void logOutage(outage)
}

async function logOutage(cause: string) {
  isOut = true
  console.error(`${now()} The database can't be used: ${cause}`)
  while (!(await storesAgain())) await wait(RETRY_MS, undefined, { ref: false })
  isOut = false
  console.error(`${now()} The database works again.`)
}

/** Whether the database can be reached and has room: a sort that is larger than its memory writes to the disk. */
const storesAgain = () =>
  db
    .transaction(async (tx) => {
      await tx.execute(sql`set local work_mem = 64`)
      await tx.execute(sql`select text from (select repeat(at::text, 100) as text from generate_series(1, 5000) as at order by text) as sorted limit 1`)
    })
    .then(
      () => true,
      () => false,
    )

const now = () => new Date().toLocaleString('sv', { timeZone: settings.timeZone })
