import { rm } from 'node:fs/promises'
import pg from 'pg'
import type { TestProject } from 'vitest/node'
import { addCommonModels } from '../clients/vehicleCatalogue'
import { connect, disconnect } from '../core/database'
import { startEmbeddedPostgres } from '../service/embeddedPostgres'
import { migrate } from '../service/migrate'
import { makeRunFolder } from './makeRunFolder'

declare module 'vitest' {
  export interface ProvidedContext {
    databaseServer: string
    /** The database as a first start leaves it, but without accounts: those of the tests are copied from it. */
    templateDatabase: string
  }
}

/** One database server for the whole run: the one that DATABASE_URL names, else one that goes with the run. */
export default async function setup(project: TestProject) {
  const server = process.env.DATABASE_URL ? { url: process.env.DATABASE_URL, stop: async () => {} } : await startTemporaryServer()
  const template = `template_${process.pid}`
  const client = new pg.Client(server.url)
  await client.connect()
  await client.query(`create database ${template}`)
  const templateUrl = withDatabase(server.url, template)
  await migrate(templateUrl)
  connect(templateUrl)
  await addCommonModels()
  await disconnect()
  project.provide('databaseServer', server.url)
  project.provide('templateDatabase', template)

  return async function tearDown() {
    await client.query(`drop database ${template}`)
    await client.end()
    await server.stop()
  }
}

export function withDatabase(server: string, name: string) {
  const url = new URL(server)
  url.pathname = name
  return url.href
}

async function startTemporaryServer() {
  const folder = await makeRunFolder('test-database')
  const { url, stop } = await startEmbeddedPostgres(folder)
  const client = new pg.Client(url)
  await client.connect()
  // Nobody needs this data after a power cut.
  await client.query('alter system set fsync = off')
  await client.query('select pg_reload_conf()')
  await client.end()
  return {
    url,
    async stop() {
      await stop()
      await rm(folder, { recursive: true })
    },
  }
}
