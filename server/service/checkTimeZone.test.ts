import { afterEach, expect, test, vi } from 'vitest'
import { pool } from '../core/database'
import { useTestServer } from '../testing/testServer'

useTestServer([])

afterEach(() => {
  vi.unstubAllEnvs()
})

/** What a start says about its time zone. */
async function start(timeZone: string, databaseOptions = '') {
  vi.stubEnv('TIME_ZONE', timeZone)
  // The settings are read when their module loads.
  vi.resetModules()
  const { connect, disconnect } = await import('../core/database')
  const { checkTimeZone } = await import('./checkTimeZone')
  connect(pool.options.connectionString! + databaseOptions)
  try {
    return await checkTimeZone().then(() => 'accepted', String)
  } finally {
    await disconnect()
  }
}

test.each([
  ['America/Sao_Paulo', /^accepted$/],
  ['UTC', /^accepted$/],
  ['CET', /means one thing to Node.js and another to PostgreSQL/],
  ['IST', /means one thing to Node.js and another to PostgreSQL/],
])('the time zone "%s" is judged: %s', async (timeZone, verdict) => {
  expect(await start(timeZone)).toMatch(verdict)
})

test('a database that lacks the names which browsers use says where they are', async () => {
  await pool.query(`create view pg_timezone_names as select * from pg_catalog.pg_timezone_names where name <> 'Asia/Calcutta'`)
  expect(await start('UTC', '?options=-csearch_path=public,pg_catalog')).toMatch(/tzdata-legacy/)
})
