import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createServer } from './createServer'
import { serveApplication } from './serveApplication'

const server = createServer([])
let folder: string

beforeAll(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'build-'))
  for (const file of ['index.html', '404.html', 'privacy.html', 'blog/index.html', 'docs/orders/new/index.html', '.pages/index.html', '.pages/en/features/index.html', 'i18n.js']) {
    await mkdir(path.dirname(path.join(folder, file)), { recursive: true })
    await writeFile(path.join(folder, file), `<head></head>${file}`)
  }
  await serveApplication(server, folder)
  // Pages are read once: two hundred visitors who reload one would otherwise keep everybody waiting.
  await rm(path.join(folder, '.pages'), { recursive: true })
})

afterAll(async () => {
  await server.close()
  await rm(folder, { recursive: true })
})

test.each([
  ['/', '.pages/index.html'],
  ['/en/features', '.pages/en/features/index.html'],
  ['/en/features/?from=mail', '.pages/en/features/index.html'],
  ['/privacy.html', 'privacy.html'],
  ['/blog/', 'blog/index.html'],
  ['/docs/orders/new/', 'docs/orders/new/index.html'],
  // There the application shows its viewer of the guide.
  ['/docs/orders/new', 'index.html'],
  ['/accounts/7/orders', 'index.html'],
  ['/%E0%A4%A?from=letter', 'index.html'],
])('%s shows %s, which knows the address of the service', async (address, file) => {
  const { statusCode, body } = await server.inject({ url: address })
  expect([statusCode, body]).toEqual([200, `<head><meta name="public-origin" content="http://localhost:3000" /></head>${file}`])
})

test.each([
  ['/blog/nothing.html', 404, 'text/html'],
  ['/docs/orders/nothing.md', 404, 'application/json'],
  ['/docs/img/nothing.png', 404, 'application/json'],
  ['/assets/%E0%A4%A.js', 404, 'application/json'],
  ['/api/nothing', 404, 'application/json'],
  ['/api/%E0%A4%A', 400, 'application/json'],
])('%s names nothing and is answered with %d and %s', async (address, status, type) => {
  const reply = await server.inject({ url: address })
  expect([reply.statusCode, reply.headers['content-type']]).toEqual([status, `${type}; charset=utf-8`])
})

test('the address of a static page gets its slash, and keeps its query', async () => {
  const reply = await server.inject({ url: '/blog?page=2' })
  expect([reply.statusCode, reply.headers.location]).toEqual([302, '/blog/?page=2'])
})

test.each([
  ['/i18n.js?v=5', 'public, max-age=31536000, immutable'],
  ['/i18n.js', 'no-cache'],
  ['/blog/', 'no-cache'],
])('browsers keep %s as "%s" says', async (address, caching) => {
  expect((await server.inject({ url: address })).headers['cache-control']).toBe(caching)
})
