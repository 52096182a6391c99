import { sql } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { attempts } from '../tables/core'
import { useTestServer } from '../testing/testServer'
import { db } from './database'
import { isMomentWithin, readPeriod } from './days'

useTestServer([])

test.each<[from: string | undefined, to: string | undefined, keys: string[]]>([
  ['2026-05-01', '2026-05-31', ['first', 'last']],
  ['2026-06-01', undefined, ['after']],
  [undefined, '2026-04-30', ['before']],
  ['2026-05-31', '2026-05-01', []],
  ['2026-02-30', '0000-01-01', ['before', 'first', 'last', 'after']],
])('from %s to %s, as the clocks of the shops show it', async (from, to, keys) => {
  const moments = { before: '2026-04-30T20:59:59.999Z', first: '2026-04-30T21:00:00.000Z', last: '2026-05-31T20:59:59.999Z', after: '2026-05-31T21:00:00.000Z' }
  await db.delete(attempts)
  await db.insert(attempts).values(Object.entries(moments).map(([Key, CreatedAt]) => ({ Kind: '', Key, CreatedAt })))
  const found = await db.select({ Key: attempts.Key }).from(attempts).where(isMomentWithin(attempts.CreatedAt, readPeriod(from, to))).orderBy(sql`1`)
  expect(found.map(({ Key }) => Key)).toEqual(keys.toSorted())
})
