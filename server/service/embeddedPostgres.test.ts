import { execFileSync, spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, readFile, rename, rm, utimes, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import pg from 'pg'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startEmbeddedPostgres } from './embeddedPostgres'

let folder: string
let lockFile: string
beforeAll(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'embedded-'))
  lockFile = path.join(folder, 'cluster/data/postmaster.pid')
})
afterAll(() => rm(folder, { recursive: true }))

async function query(url: string, statement: string) {
  const client = new pg.Client(url)
  client.on('error', () => {})
  await client.connect()
  const { rows } = await client.query<{ text: string }>(statement)
  await client.end()
  return rows.map(({ text }) => text)
}

/** Another application on the folder, which has just stored a text. */
async function startOther() {
  const code = `
    import pg from 'pg'
    import { startEmbeddedPostgres } from ${JSON.stringify(path.resolve('server/service/embeddedPostgres.ts'))}
    const { url } = await startEmbeddedPostgres(${JSON.stringify(folder)})
    const client = new pg.Client(url)
    await client.connect()
    await client.query("create table stored (text text); insert into stored values ('ёж')")
    console.log('stored')`
  const other = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '--eval', code], { stdio: ['ignore', 'pipe', 'inherit'] })
  await once(other.stdout, 'data')
  return other
}

test('the data belongs to one application at a time, and outlives its sudden end', async () => {
  const other = await startOther()
  await expect(startEmbeddedPostgres(folder)).rejects.toThrow('Another application already uses the database')

  other.kill('SIGKILL')
  const database = await startEmbeddedPostgres(folder)
  expect(await query(database.url, 'select text from stored')).toEqual(['ёж'])
  await database.stop()
})

test('searches see Cyrillic letters, and names sort as Russian text', async () => {
  const database = await startEmbeddedPostgres(folder)
  await query(database.url, 'create extension pg_trgm')
  expect(await query(database.url, `select unnest(show_trgm('ж')) as text`)).toHaveLength(2)
  expect(await query(database.url, `select text from unnest('{Яна,ёлка,Ель,Жук}'::text[]) text order by text collate "und-x-icu"`)).toEqual(['ёлка', 'Ель', 'Жук', 'Яна'])
  await database.stop()
})

test('a server that is killed comes back under its address, however long something is in its way, such as a full disk', async () => {
  const database = await startEmbeddedPostgres(folder)
  const hostRules = path.join(folder, 'cluster/data/pg_hba.conf')
  await rename(hostRules, `${hostRules}.away`)
  const log = vi.spyOn(console, 'error').mockReturnValue()
  process.kill(parseInt(await readFile(lockFile, 'utf8')), 'SIGKILL')
  await vi.waitFor(() => expect(log).toHaveBeenCalledWith(expect.stringContaining('could not load')), 20_000)
  await rename(`${hostRules}.away`, hostRules)
  await vi.waitFor(() => query(database.url, 'select text from stored'), 20_000)
  log.mockRestore()
  await database.stop()
})

test('a backup starts, whoever has copied it back', async () => {
  const isRoot = process.getuid?.() === 0
  execFileSync('/bin/sh', ['-c', `${isRoot ? `chown -R 0:0 ${folder};` : ''} chmod -R go+rx ${folder}/cluster`])
  const database = await startEmbeddedPostgres(folder)
  expect(await query(database.url, 'select text from stored')).toEqual(['ёж'])
  await database.stop()
})

test.each([
  ['is empty', ''],
  ['names a process that is somebody else’s by now', `${process.pid}\n\n\n1\n`],
])('a lock file that a power cut has left is no obstacle when it %s', async (_case, content) => {
  await writeFile(lockFile, content)
  await utimes(lockFile, 0, 0)
  const database = await startEmbeddedPostgres(folder)
  expect(await query(database.url, 'select text from stored')).toEqual(['ёж'])
  await database.stop()
})
