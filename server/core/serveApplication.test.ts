import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect, test } from 'vitest'
import { createServer } from './createServer'
import { serveApplication } from './serveApplication'

test.each([
  ['/orders/7', 200, 'text/html'],
  ['/%E0%A4%A?from=letter', 200, 'text/html'],
  ['/assets/%E0%A4%A.js', 404, 'application/json'],
  ['/api/%E0%A4%A', 400, 'application/json'],
])('%s is answered with %d and %s', async (address, status, type) => {
  const folder = await mkdtemp(path.join(tmpdir(), 'build-'))
  await writeFile(path.join(folder, 'index.html'), '<!doctype html>')
  const server = createServer([])
  await serveApplication(server, folder)
  const reply = await server.inject({ url: address })
  expect([reply.statusCode, reply.headers['content-type']]).toEqual([status, `${type}; charset=utf-8`])
  await server.close()
  await rm(folder, { recursive: true })
})
