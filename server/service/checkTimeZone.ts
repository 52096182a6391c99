import { sql } from 'drizzle-orm'
import { db } from '../core/database'
import { writeMoment } from '../core/days'
import { settings } from '../core/settings'

const winterAndSummer = ['2020-01-01T00:00:00Z', '2020-07-01T00:00:00Z']

/** PostgreSQL and Node.js read some short names and offsets differently: reports would then put money on the wrong day. */
export async function checkTimeZone() {
  const { timeZone } = settings
  for (const moment of winterAndSummer) {
    const { rows } = await db.execute<{ text: string }>(sql`select to_char(${moment}::timestamptz at time zone ${timeZone}, 'DD.MM.YYYY, HH24:MI') as text`)
    if (rows[0]?.text !== writeMoment(moment)) {
      throw new Error(`The TIME_ZONE "${timeZone}" means one thing to Node.js and another to PostgreSQL. Name a place, such as "Europe/Moscow".`)
    }
  }
}
