import { type ChildProcess, spawn } from 'node:child_process'
import { readFile, rm, stat } from 'node:fs/promises'
import path from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import pg from 'pg'
import { findFreePort } from './findFreePort'
import { openPostgresFolder, type PostgresFolder, reasonIn } from './postgresFolder'

/** The advisory lock by which an application holds the folder; those of database.ts have other numbers. */
const FOLDER_LOCK = 1

const SERVER_SETTINGS = {
  listen_addresses: '127.0.0.1',
  unix_socket_directories: '',
  // A crashed server ends whole and is started again here, where its folder can be claimed anew.
  restart_after_crash: 'off',
  max_connections: 400,
  shared_buffers: '256MB',
  random_page_cost: 1.1,
  // Nothing is replicated, so the log of changes can be short.
  wal_level: 'minimal',
  max_wal_senders: 0,
  max_logical_replication_workers: 0,
  // Failed statements are the application's to report, and their texts hold the shops' data.
  log_min_messages: 'log',
  log_min_error_statement: 'panic',
  log_checkpoints: 'off',
}

const RETRY_MS = 3000

/**
 * Runs the PostgreSQL server that npm brings, with its data in a folder of its own. The server ends with this
 * process, however that ends, and is started again when it ends by itself.
 */
export async function startEmbeddedPostgres(folder: string): Promise<{ url: string; stop(): Promise<void> }> {
  const home = await openPostgresFolder(folder)
  const port = await findFreePort()
  let starting: Promise<ChildProcess | undefined> = serve(home, port, 50)
  let isStopping = false

  async function keepRunning() {
    const server = await starting
    server?.once('exit', () => {
      if (isStopping) return
      starting = startAgain()
      void keepRunning()
    })
  }

  /** Goes on trying: where the server has run it can run again, once a full disk has room, for example. */
  async function startAgain() {
    for (let hasFailed = false; !isStopping; hasFailed = true) {
      try {
        return await serve(home, port, 10)
      } catch (error) {
        if (!hasFailed) console.error(`${(error as Error).message}. It is tried again until it does.`)
        await wait(RETRY_MS)
      }
    }
    return undefined
  }
  await keepRunning()

  return {
    url: urlOf(home, port),
    async stop() {
      isStopping = true
      const server = await starting
      if (!server || server.exitCode !== null || server.signalCode) return
      const ended = new Promise((resolve) => server.once('exit', resolve))
      server.kill('SIGINT')
      await ended
    },
  }
}

const urlOf = (home: PostgresFolder, port: number | string) => `postgres://app:${home.password}@127.0.0.1:${port}/postgres`

/** Starts the server, patiently: another application or its server may just be ending on the same folder. */
async function serve(home: PostgresFolder, port: number, triesLeft: number) {
  for (; ; triesLeft--) {
    try {
      return await launch(home, port)
    } catch (error) {
      const isInUse = await meetRival(home)
      if (!triesLeft) throw isInUse ? new Error(`Another application already uses the database in ${home.path}. Stop it, or name another folder in DATA_DIR.`) : error
      await wait(100)
    }
  }
}

async function launch(home: PostgresFolder, port: number) {
  const { programs, data, account } = home
  const settings = Object.entries({ ...SERVER_SETTINGS, port }).flatMap(([name, value]) => ['-c', `${name}=${value}`])
  // Detached, so that Ctrl+C reaches the application alone, which still has to answer its last requests.
  const options = { ...account, cwd: data, env: {}, detached: true }
  const server = spawn(path.join(programs, 'postgres'), ['-D', data, ...settings], { ...options, stdio: ['ignore', 'ignore', 'pipe'] })
  // When this process is gone, however it went, the pipe closes and the shell ends the server.
  const leash = spawn('/bin/sh', ['-c', 'read -r _; kill -INT "$0"', `${server.pid}`], { ...options, stdio: ['pipe', 'ignore', 'ignore'] })
  server.once('exit', () => leash.kill())

  await untilReady(server)
  if ((await claim(urlOf(home, port))) !== 'ours') {
    server.kill('SIGINT')
    throw new Error('The database server was claimed by another application')
  }
  return server
}

function untilReady(server: ChildProcess) {
  return new Promise<void>((resolve, reject) => {
    let log = ''
    server.stderr!.on('data', (text) => {
      log = (log + text).slice(-2000)
      if (log.includes('ready to accept connections')) resolve()
    })
    server.once('error', reject)
    server.once('exit', () => reject(new Error(`The database server didn't start: ${reasonIn(log)}`)))
  })
}

/** Takes the lock that tells others of this application, on a connection that lasts as long as the server. */
async function claim(url: string): Promise<'ours' | 'taken' | 'no server'> {
  const client = new pg.Client({ connectionString: url, connectionTimeoutMillis: 1000 })
  client.on('error', () => {}) // The server's end is noticed where it was started.
  try {
    await client.connect()
    const { rows } = await client.query<{ isOurs: boolean }>('select pg_try_advisory_lock($1) as "isOurs"', [FOLDER_LOCK])
    if (rows[0]?.isOurs) return 'ours'
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ECONNREFUSED') return 'no server'
  }
  await client.end()
  return 'taken'
}

/** Says whether another application uses the folder. A server that has lost its application is ended. */
async function meetRival(home: PostgresFolder) {
  const lockFile = path.join(home.data, 'postmaster.pid')
  const [pid, , , port] = (await readFile(lockFile, 'utf8').catch(() => '')).split('\n')
  const claimed = port ? await claim(urlOf(home, port)) : 'no server'
  if (claimed === 'ours') process.kill(Number(pid), 'SIGINT')
  if (claimed === 'no server' && (await isLeftover(lockFile, Number(pid)))) await rm(lockFile, { force: true })
  return claimed === 'taken'
}

/**
 * A machine that went down leaves a lock file that is empty, or whose process number now belongs to somebody else:
 * the server would respect it for ever. Any other one it judges itself, and better: parts of the old server may still run.
 */
async function isLeftover(lockFile: string, pid: number) {
  const writtenAt = await stat(lockFile).then(({ mtimeMs }) => mtimeMs, () => Infinity)
  const isOfStartingServer = writtenAt > Date.now() - 2000
  return !isOfStartingServer && (!pid || isRunning(pid))
}

function isRunning(pid: number) {
  try {
    return process.kill(pid, 0)
  } catch {
    return false
  }
}
