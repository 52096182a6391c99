import { eq, sql } from 'drizzle-orm'
import { once } from 'node:events'
import { connect } from 'node:net'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { expect, test, vi } from 'vitest'
import { type Access, anybody, user } from '../core/access'
import { db } from '../core/database'
import { Refusal } from '../core/Refusal'
import { type ApiRequest, get, post } from '../core/requests'
import { attempts } from '../tables/core'
import { activityLogEntries } from '../tables/operator'
import { formPayload } from '../testing/formPayload'
import { ask, useTestServer } from '../testing/testServer'
import { createServer } from './createServer'

/** As accesses do, it answers with a request of its own making. */
const guest: Access<ApiRequest> = { isOfAccount: false, isForStrangers: true, admit: async (request) => ({ ...request, userAgent: 'Ольга' }) }

let isUnderWay = false

const routes = [
  post<string>('changes', anybody, ({ afterCommit }) => {
    afterCommit(() => {
      throw new Error('The disk is full')
    })
    return 'stored'
  }),
  post('refused', guest, async ({ tx, userAgent }) => {
    await tx.insert(attempts).values({ Kind: 'refused', Key: userAgent! })
    throw new Refusal(409, 'Нельзя')
  }),
  get<number[]>('counted-twice', anybody, async ({ tx }) => {
    const countColleagues = () => tx.$count(attempts, eq(attempts.Kind, 'colleague'))
    const before = await countColleagues()
    await db.insert(attempts).values({ Kind: 'colleague', Key: '' })
    return [before, await countColleagues()]
  }),
  post<string>('slow', anybody, async ({ tx }) => {
    isUnderWay = true
    await tx.execute(sql`select pg_sleep(0.5)`)
    return 'stored'
  }),
  post<string>('of-user', user, () => 'stored'),
  post<string>('one-file', anybody, () => 'stored', { formFileBytes: 50 * 1024 * 1024 }),
]
useTestServer(routes)

test('what can not be answered at all is refused in the words of every refusal', async () => {
  const refusal = { Errors: ['Некорректный запрос'], Content: null, TotalCount: null }
  expect((await ask('GET', 'nowhere')).reply.json()).toEqual({ Status: 404, ...refusal })
  expect((await ask('POST', 'changes/%zz')).reply.json()).toEqual({ Status: 400, ...refusal })
})

test('a stored change is a success, whatever becomes of what follows it', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await ask('POST', 'changes')).toMatchObject({ status: 200, content: 'stored' })
  expect(log).toHaveBeenCalledOnce()
  log.mockRestore()
})

test('of a refused change nothing stays', async () => {
  expect((await ask('POST', 'refused')).status).toBe(409)
  expect(await db.$count(attempts, eq(attempts.Kind, 'refused'))).toBe(0)
})

test('a reader sees one state, whatever a colleague stores meanwhile', async () => {
  expect((await ask('GET', 'counted-twice')).content).toEqual([0, 0])
  expect((await ask('GET', 'counted-twice')).content).toEqual([1, 1])
})

test('whoever hangs up at once stands in the log with what he has changed', async () => {
  const { socket, stop } = await openConnection()
  await once(socket, 'connect')
  socket.write('POST /api/refused HTTP/1.1\r\nHost: localhost\r\nUser-Agent: hasty\r\nContent-Length: 0\r\n\r\n')
  socket.resetAndDestroy()
  await vi.waitFor(async () => expect(await db.$count(activityLogEntries, eq(activityLogEntries.UserAgent, 'hasty'))).toBe(1))
  await stop()
})

const large = (name: string) => new File([Buffer.alloc(5 * 1024 * 1024)], name)

const tooLong = { payload: Buffer.alloc(20 * 1024 * 1024), headers: { 'content-type': 'application/json' } }

test.each([
  ['a JSON body above the limit', 'one-file', 413, tooLong],
  ['a second file', 'one-file', 400, await formPayload({ file: large('a.jpg'), other: large('b.jpg') })],
  ['more texts than a form has', 'one-file', 400, await formPayload(Object.fromEntries(Array.from({ length: 5 }, (_, at) => [at, 'Я'.repeat(50_000)])))],
  ['a name without end', 'one-file', 400, await formPayload({ file: large('Я'.repeat(501)) })],
  ['whatever is sent to an address that nothing answers', 'nowhere', 404, tooLong],
  ['whatever is sent without a sign-in', 'of-user', 401, tooLong],
])('%s is refused once it has arrived: browsers and proxies read nothing before', async (_title, path, status, body) => {
  expect(await sendAsProxy(path, body)).toMatch(new RegExp(`^HTTP/1.1 ${status}.+no-store.+"Errors":\\["`, 's'))
})

test('so is a file answered that is sent again because the first reply was lost', async () => {
  const photo = await formPayload({ file: large('a.jpg') })
  for (const _try of ['first', 'second']) expect(await sendAsProxy('one-file', photo, 'photo')).toMatch(/^HTTP\/1.1 200/)
})

test('a connection on which thousands of requests come at once is closed', async () => {
  const { socket, stop } = await openConnection()
  const closed = new Promise((resolve) => socket.on('error', () => {}).on('close', resolve).resume())
  socket.write('GET /api/counted-twice HTTP/1.1\r\nHost: localhost\r\n\r\n'.repeat(5000))
  await closed
  await stop()
})

test('a change that is under way when the service stops is still answered', async () => {
  const { socket, stop } = await openConnection()
  await once(socket, 'connect')
  socket.write('POST /api/slow HTTP/1.1\r\nHost: localhost\r\nContent-Length: 0\r\n\r\n')
  await vi.waitFor(() => expect(isUnderWay).toBe(true))
  const stopped = stop()
  expect(String(await once(socket, 'data'))).toContain('"Content":"stored"')
  await stopped
})

async function openConnection() {
  const server = createServer(routes)
  const { port } = new URL(await server.listen({ port: 0, host: '127.0.0.1' }))
  const socket = connect(Number(port), '127.0.0.1')
  return {
    socket,
    stop: () => server.close(),
  }
}

async function sendAsProxy(path: string, { payload, headers }: typeof tooLong, key = '') {
  const { socket, stop } = await openConnection()
  const fields = {
    Host: 'localhost',
    // Proxies usually want it closed after each request.
    Connection: 'close',
    'Content-Type': headers['content-type'],
    'Content-Length': payload.length,
    'Idempotency-Key': key,
  }
  socket.write(`POST /api/${path} HTTP/1.1\r\n${Object.entries(fields).map(([name, value]) => `${name}: ${value}\r\n`).join('')}\r\n`)
  await pipeline(Readable.from(inPieces(payload)), socket, { end: false })
  const [reply] = (await once(socket, 'data')) as [Buffer]
  await stop()
  return reply.toString()
}

function* inPieces(bytes: Buffer) {
  for (let at = 0; at < bytes.length; at += 65_536) yield bytes.subarray(at, at + 65_536)
}
