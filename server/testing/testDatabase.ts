import { randomUUID } from 'node:crypto'
import pg from 'pg'
import { inject } from 'vitest'
import { withDatabase } from './globalSetup'

/** A database without accounts, for one test file. */
export async function createTestDatabase() {
  const server = inject('databaseServer')
  const name = `test_${randomUUID()}`
  await run(server, `create database "${name}" template ${inject('templateDatabase')}`)
  return { url: withDatabase(server, name), drop: () => run(server, `drop database "${name}" with (force)`) }
}

async function run(server: string, statement: string) {
  const client = new pg.Client(server)
  await client.connect()
  await client.query(statement)
  await client.end()
}
