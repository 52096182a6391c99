import { sql } from 'drizzle-orm'
import { inspect } from 'node:util'
import { expect, test } from 'vitest'
import { attempts } from '../tables/core'
import { useTestServer } from '../testing/testServer'
import { db, pool, readOneState } from './database'

useTestServer([])

test('a database connection that is lost fails its own transaction, and another takes its place', async () => {
  const broken = db.transaction(async (tx) => {
    await tx.execute(sql`select pg_terminate_backend(pg_backend_pid())`).catch(() => {})
    await tx.execute(sql`select 1`)
  })
  await expect(broken).rejects.toThrow()

  // One that breaks at the very beginning is no longer in use either.
  pool.on('acquire', (client) => client.connection.stream.destroy())
  for (let lost = 0; lost < pool.options.max; lost++) await expect(db.transaction(async () => {})).rejects.toThrow()
  pool.removeAllListeners('acquire')
  expect(await db.$count(sql`(select 1) as one`)).toBe(1)
})

test('a request that reads more than fits into the memory is refused', async () => {
  const tooMuch = readOneState((tx) => Promise.all([tx.execute(sql`select repeat('x', 1000000) from generate_series(1, 101)`), tx.execute(sql`select 1`)]))
  await expect(tooMuch).rejects.toMatchObject({ status: 400 })
})

test('the log tells of a failed query without its values', async () => {
  const error = await db.execute(sql`select 1 / length(replace(${'secret'}, 'secret', ''))`).catch((reason: unknown) => reason)
  expect(inspect(error)).toMatch(/^error: division by zero\n/)
  expect(inspect(error)).toContain('database.test.ts')
  expect(inspect(error)).not.toContain('secret')
})

test('a moment is read whatever time zone the database keeps, and of a year typed as "26"', async () => {
  const rows = await db.transaction(async (tx) => {
    await tx.execute(sql`set local time zone 'Europe/Moscow'`)
    return tx.select({ moment: sql`timestamptz '0026-05-02 10:00+00'`.mapWith(attempts.CreatedAt) }).from(sql`(select 1) as one`)
  })
  expect(rows).toEqual([{ moment: '0026-05-02T10:00:00.000Z' }])
})

test('sums and counts of our own SQL are numbers', async () => {
  const { rows } = await db.execute(sql`select sum(price) as sum, count(*) as count from (values (0.1), (0.2)) as line (price)`)
  expect(rows).toEqual([{ sum: 0.3, count: 2 }])
})
