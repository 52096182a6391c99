import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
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

test('each address is answered with its page, and what names nothing with 404', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'build-'))
  for (const page of ['index.html', '404.html', '.pages/features/index.html', 'blog/index.html', 'docs/start/overview/index.html']) {
    await mkdir(path.join(folder, path.dirname(page)), { recursive: true })
    await writeFile(path.join(folder, page), page)
  }
  const server = createServer([])
  await serveApplication(server, folder)

  const answers = {
    '/features': '200 .pages/features/index.html',
    '/features/': '200 .pages/features/index.html',
    '/blog/': '200 blog/index.html',
    '/blog?from=mail': '302 /blog/?from=mail',
    '/docs/start/overview/': '200 docs/start/overview/index.html',
    '/docs/start/overview': '200 index.html',
    '/nowhere.html': '404 404.html',
    '/docs/start/nothing.md': '404 ',
    '/docs/img/nothing.png': '404 ',
  }
  const found: Record<string, string> = {}
  for (const url of Object.keys(answers)) {
    const { statusCode, headers, body } = await server.inject({ url })
    found[url] = `${statusCode} ${headers.location ?? (headers['content-type']?.toString().startsWith('text/html') ? body : '')}`
  }
  expect(found).toEqual(answers)
  await server.close()
  await rm(folder, { recursive: true })
})
