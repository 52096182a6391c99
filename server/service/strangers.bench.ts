import { once } from 'node:events'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { connect } from 'node:net'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect, test } from 'vitest'
import { isPassword } from '../core/passwords'
import { settings } from '../core/settings'
import { routes } from '../routes'
import { measureOthers, timeMs } from '../testing/measure'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'
import { createServer } from './createServer'
import { serveApplication } from './serveApplication'

useTestServer()

const post = (address: string, body: string) =>
  `POST /api/${address} HTTP/1.1\r\nHost: localhost\r\nContent-Type: application/json\r\nContent-Length: ${body.length}\r\n\r\n${body}`
const letterByLetter = 'POST /api/auth/login HTTP/1.1\r\nHost: localhost\r\nContent-Type: application/json\r\nTransfer-Encoding: chunked\r\n\r\n'
const brackets = '['.repeat(3_800_000)

test('whatever strangers send, others go on working and signing in', async () => {
  const { administrator, path: shop } = await openShop()
  const server = createServer(routes)
  const build = await mkdtemp(path.join(tmpdir(), 'build-'))
  await writeFile(path.join(build, 'index.html'), `<head></head>${'Заказ-наряды, склад и касса в одном окне. '.repeat(1000)}`)
  await serveApplication(server, build)
  const port = Number(new URL(await server.listen({ port: 0, host: '127.0.0.1' })).port)
  settings.authRequestLimit = 60

  const { headers } = await fetch(`http://127.0.0.1:${port}/`)
  const tag = headers.get('etag')
  const save = () => administrator.post(`${shop}/auto-service-services`, { Name: 'Замена масла' })
  const work = () => administrator.get(`${shop}/modules`)
  const signIn = () => isPassword('right', undefined, 'elsewhere')
  const strangers = [
    { title: 'Addresses with 15 000 slashes', request: `GET /a${'/'.repeat(15_000)}b HTTP/1.1\r\nHost: localhost\r\n\r\n` },
    { title: 'Millions of brackets for the sign-in', request: post('auth/login', brackets), isRefused: true },
    { title: 'Millions of brackets for nobody', request: post('nowhere', brackets), isRefused: true },
    { title: 'Bodies that come letter by letter', request: `${letterByLetter}${'1\r\n[\r\n'.repeat(500_000)}0\r\n\r\n`, isRefused: true, isLong: true, connections: 20 },
    { title: 'Invented sessions', request: post('auth/refresh', '{"RefreshToken":"guess"}'), isRefused: true, connections: 1000, times: 5000 },
    { title: 'Changes of nothing', request: post('nowhere', '{}'), isRefused: true, connections: 1000, times: 5000 },
    { title: 'Refused bookings', request: post(`public/${shop}/booking-requests`, '{}'), isRefused: true },
    { title: 'Reloads of the landing page', request: `GET / HTTP/1.1\r\nHost: localhost\r\nIf-None-Match: ${tag}\r\n\r\n`, isRefused: true, times: 10_000, ask: save },
    { title: 'Wrong passwords', request: post('auth/login', '{"Email":"a@example.com","Password":"guess"}'), isRefused: true, ask: signIn },
  ]
  for (const { title, ask = work, ...load } of strangers) await measureOthers(title, { port, ...load }, ask)

  const silent = connect(port, '127.0.0.1').resume()
  const silence = await timeMs(() => once(silent, 'close'))
  console.log(`A connection that asks for nothing is closed after ${(silence / 1000).toFixed()} s (at most 20)`)
  expect(silence).toBeLessThan(20_000)

  await server.close()
  await rm(build, { recursive: true })
})
