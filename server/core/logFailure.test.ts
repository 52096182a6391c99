import { sql } from 'drizzle-orm'
import pg from 'pg'
import { expect, inject, test, vi } from 'vitest'
import { ask, useTestServer } from '../testing/testServer'
import { anybody } from './access'
import { db } from './database'
import { post } from './requests'

useTestServer([post<string>('change', anybody, () => 'stored')])

test('of an outage of the database the log tells twice, when it begins and when it is over, whatever fails by it', async () => {
  const { rows } = await db.execute<{ name: string }>(sql`select current_database() as name`)
  const server = new pg.Client(inject('databaseServer'))
  await server.connect()
  const letIn = (isOpen: boolean) => server.query(`alter database "${rows[0]!.name}" allow_connections ${isOpen}`)
  const log = vi.spyOn(console, 'error').mockReturnValue()

  await letIn(false)
  await server.query('select pg_terminate_backend(pid) from pg_stat_activity where datname = $1', [rows[0]!.name])
  for (let asked = 0; asked < 3; asked++) expect((await ask('POST', 'change')).status).toBe(500)
  await letIn(true)
  await vi.waitFor(async () => expect(log.mock.lastCall).toEqual([expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d The database works again/)]))
  expect(log).toHaveBeenCalledTimes(2)
  expect((await ask('POST', 'change')).status).toBe(200)
  log.mockRestore()
  await server.end()
})
