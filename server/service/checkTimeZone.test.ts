import { expect, test, vi } from 'vitest'
import { pool } from '../core/database'
import { useTestServer } from '../testing/testServer'

useTestServer([])

test.each([
  ['America/Sao_Paulo', true],
  ['UTC', true],
  ['CET', false],
  ['IST', false],
])('the time zone "%s" is accepted: %s', async (timeZone, isAccepted) => {
  vi.stubEnv('TIME_ZONE', timeZone)
  // The settings and date formats are made when their modules load.
  vi.resetModules()
  const { connect, disconnect } = await import('../core/database')
  const { checkTimeZone } = await import('./checkTimeZone')
  connect(pool.options.connectionString!)
  expect(await checkTimeZone().then(() => true, () => false)).toBe(isAccepted)
  await disconnect()
  vi.unstubAllEnvs()
})
