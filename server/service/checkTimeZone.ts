import { sql } from 'drizzle-orm'
import { db } from '../core/database'
import { writeMoment } from '../core/days'
import { settings } from '../core/settings'

const winterAndSummer = ['2020-01-01T00:00:00Z', '2020-07-01T00:00:00Z']

/** Browsers go on calling places as they were called decades ago. Newer systems keep these names apart. */
const FORMER_NAME = 'Asia/Calcutta'

/** PostgreSQL and Node.js read some short names and offsets differently: reports would then put money on the wrong day. */
export async function checkTimeZone() {
  const { timeZone } = settings
  for (const moment of winterAndSummer) {
    const { rows } = await db.execute<{ text: string }>(sql`select to_char(${moment}::timestamptz at time zone ${timeZone}, 'DD.MM.YYYY, HH24:MI') as text`)
    if (rows[0]?.text !== writeMoment(moment)) {
      throw new Error(`The TIME_ZONE "${timeZone}" means one thing to Node.js and another to PostgreSQL. Name a place, such as "Europe/Moscow".`)
    }
  }
  const { rows } = await db.execute(sql`select from pg_timezone_names where name = ${FORMER_NAME}`)
  if (!rows.length) throw new Error(`PostgreSQL doesn't know the place "${FORMER_NAME}", as browsers call it: their reports would fail. Install the package tzdata-legacy beside it.`)
}
