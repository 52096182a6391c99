import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import pg from 'pg'
import { expect, vi } from 'vitest'
import { pool } from '../core/database'

const RUNS = 30
const MOST_LOAD_MS = 10_000

/**
 * Measures a request and, in turn with it, its queries alone, and prints both.
 * The queries have to stay below the given time.
 */
export async function measureRequest(title: string, send: () => Promise<unknown>, mostMs: number) {
  const runQueries = await recordQueries(send)
  const requestMs: number[] = []
  const queriesMs: number[] = []
  for (let run = 0; run < RUNS; run++) {
    requestMs.push(await timeMs(send))
    queriesMs.push(await timeMs(runQueries))
  }
  return report(title, requestMs, queriesMs, mostMs)
}

/** The same for a request that changes something: its queries can't be sent again, so they are timed on their way. */
export async function measureChange(title: string, send: () => Promise<unknown>, mostMs: number) {
  await send()
  const requestMs: number[] = []
  const queriesMs: number[] = []
  const ask = pg.Client.prototype.query as (...question: unknown[]) => Promise<unknown>
  const query = vi.spyOn(pg.Client.prototype, 'query').mockImplementation(async function (this: pg.Client, ...question: unknown[]) {
    const start = performance.now()
    const answer = await ask.apply(this, question)
    queriesMs[requestMs.length] = (queriesMs[requestMs.length] ?? 0) + performance.now() - start
    return answer
  })
  for (let run = 0; run < RUNS; run++) requestMs.push(await timeMs(send))
  query.mockRestore()
  return report(title, requestMs, queriesMs, mostMs)
}

function report(title: string, requestMs: number[], queriesMs: number[], mostMs: number) {
  const inDatabase = median(queriesMs)
  console.log(
    `${title}: ${median(requestMs).toFixed(1)} ms (95 of 100 within ${slowest(requestMs).toFixed(1)} ms), its queries alone ${inDatabase.toFixed(1)} ms (at most ${mostMs})`,
  )
  expect(inDatabase).toBeLessThan(mostMs)
  return { fastestMs: Math.min(...requestMs) }
}

interface Load {
  port: number
  request: string
  isRefused?: boolean
  /** The reply comes in many pieces, and ends the connection. */
  isLong?: boolean
  /** How many send it at once, 200 if not said otherwise. */
  connections?: number
  /** How often it is sent in all; without it once on each connection. */
  times?: number
}

/** Measures how much longer others wait for what they ask, while somebody sends many requests at once, for some seconds at most. */
export async function measureOthers(title: string, { connections = 200, times = connections, ...load }: Load, ask: () => Promise<unknown>, mostMs = 500) {
  const alone = [await timeMs(ask), await timeMs(ask), await timeMs(ask)]
  const crowd = new Worker(new URL('requestLoad.mjs', import.meta.url), { workerData: { ...load, connections } })
  const answered = once(crowd, 'message')
  crowd.postMessage(times)
  let isOver = false
  void answered.then(() => (isOver = true))
  const waits: number[] = []
  const start = performance.now()
  while (!isOver && performance.now() - start < MOST_LOAD_MS) waits.push(await timeMs(ask))
  await crowd.terminate()
  // What an earlier crowd has asked for may still be under way at first.
  const longest = Math.max(...waits) - Math.min(...alone, ...waits)
  console.log(`${title}: others wait up to ${longest.toFixed()} ms longer (at most ${mostMs})`)
  expect(longest).toBeLessThan(mostMs)
}

/** The queries that a request sends, as they can be sent again without the request around them. */
export async function recordQueries(send: () => Promise<unknown>) {
  const query = vi.spyOn(pg.Client.prototype, 'query')
  await send()
  const questions = query.mock.calls.map(([question, values]) => [question, values] as unknown as [pg.QueryConfig, unknown[]])
  query.mockRestore()
  // "begin" and "commit" come as bare texts. The request's own `types` count how much it reads in all.
  const queries = questions.flatMap(([question, values]) => (typeof question === 'string' ? [] : [[{ ...question, types: undefined }, values] as const]))
  return async () => {
    for (const [question, values] of queries) await pool.query(question, values)
  }
}

export async function timeMs(run: () => Promise<unknown>) {
  const start = performance.now()
  await run()
  return performance.now() - start
}

export const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!
/** Of 100 values 95 stay within it. */
export const slowest = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length * 0.95)]!
