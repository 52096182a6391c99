import { test } from 'vitest'
import { settings } from '../../core/settings'
import { routes } from '../../routes'
import { createServer } from '../../service/createServer'
import { measureOthers } from '../../testing/measure'
import { openShop } from '../../testing/openShop'
import { startStandIn } from '../../testing/startStandIn'
import { useTestServer } from '../../testing/testServer'

useTestServer()

test('nobody else waits for the long answers of a supplier', async () => {
  const offer = { Article: 'W 811/80', Brand: 'MANN-FILTER', Name: 'Фильтр масляный', Price: 1385.5, Quantity: 26, Currency: 'RUB', DeliveryDays: 2, OfferKey: 'x'.repeat(60) }
  const body = JSON.stringify(Array(10_000).fill(offer))
  const supplier = await startStandIn(() => ({ body }))
  settings.supplierUrls.rossko = supplier.address
  const server = createServer(routes)
  const port = Number(new URL(await server.listen({ port: 0, host: '127.0.0.1' })).port)
  const [busy, other] = [await openShop(), await openShop()]
  await busy.administrator.put(`${busy.path}/auto-service-supplier-keys`, { SupplierCode: 'rossko', Key1: 'first key', Key2: 'second key' })

  const question = '{"Query":"W 811/80"}'
  const headers = `Host: localhost\r\nConnection: close\r\nAuthorization: Bearer ${busy.administrator.token}\r\nContent-Type: application/json\r\nContent-Length: ${question.length}`
  const request = `POST /api/${busy.path}/auto-service-supplier-search/rossko HTTP/1.1\r\n${headers}\r\n\r\n${question}`
  await measureOthers('A hundred searches, each with 10 000 offers', { port, request, isLong: true, connections: 100 }, () => other.administrator.get(`${other.path}/auto-service-orders`))

  await server.close()
  supplier.stop()
})
