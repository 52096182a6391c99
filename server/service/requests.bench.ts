import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { expect, test } from 'vitest'
import { routes } from '../routes'
import { median, recordQueries } from '../testing/measure'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'
import { createServer } from './createServer'

useTestServer()

const REQUESTS = 10_000
const CONNECTIONS = 16

test('a small request costs little beside its queries', async () => {
  const { accountId, administrator } = await openShop()
  const path = `accounts/${accountId}/modules`
  const runQueries = await recordQueries(() => administrator.get(path))

  const server = createServer(routes)
  const { port } = new URL(await server.listen({ port: 0, host: '127.0.0.1' }))
  const request = `GET /api/${path} HTTP/1.1\r\nHost: localhost\r\nAuthorization: Bearer ${administrator.token}\r\n\r\n`
  const load = new Worker(new URL('../testing/requestLoad.mjs', import.meta.url), { workerData: { port: Number(port), request, connections: CONNECTIONS } })
  const sendRequests = async () => {
    load.postMessage(REQUESTS)
    await once(load, 'message')
  }
  const sendQueries = async () => {
    let left = REQUESTS
    await Promise.all(
      Array.from({ length: CONNECTIONS }, async () => {
        while (left-- > 0) await runQueries()
      }),
    )
  }

  await sendRequests()
  await sendQueries()
  const ratios: number[] = []
  for (let run = 1; run <= 5; run++) {
    const queries = await perSecond(sendQueries)
    const requests = await perSecond(sendRequests)
    ratios.push(requests / queries)
    console.log(`GET modules: ${requests.toFixed()} requests a second, its queries alone ${queries.toFixed()} times, ratio ${(requests / queries).toFixed(2)}`)
  }
  await load.terminate()
  await server.close()
  console.log(`Median ratio ${median(ratios).toFixed(2)} (at least 0.5)`)
  expect(median(ratios)).toBeGreaterThanOrEqual(0.5)
})

async function perSecond(sendAll: () => Promise<unknown>) {
  const start = performance.now()
  await sendAll()
  return (REQUESTS / (performance.now() - start)) * 1000
}
