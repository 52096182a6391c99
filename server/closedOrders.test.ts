/*
 * Takes the writing routes beneath an order from the route table itself and sends each a request
 * for a closed order, so a route added later is tested too. The status route is left out, being
 * the way to open the order again.
 */
import { expect, test } from 'vitest'
import { OrderStatus } from '../records/orders'
import { db } from './core/database'
import { routes } from './routes'
import { makeOrder } from './sample/builders/orders'
import { newId } from './tables/ids'
import { formPayload } from './testing/formPayload'
import { openShop } from './testing/openShop'
import { useTestServer } from './testing/testServer'

useTestServer()

test('nothing that belongs to a closed order is written before its status has changed', async () => {
  const { accountId, administrator: user } = await openShop()
  const orderId = await makeOrder(db, accountId, { Status: OrderStatus.Closed })
  const writes = routes.filter((route) => route.method !== 'GET' && route.path.includes(':orderId/') && !route.path.endsWith('/status'))
  // Without this a filter that matched nothing would let the test pass.
  expect(writes.length).toBeGreaterThan(10)
  for (const route of writes) {
    // Other ids are made up and the body is empty, so the refusal must come before either is
    // looked at.
    const path = route.path.replace(':accountId', accountId).replace(':orderId', orderId).replace(/:\w+/g, newId)
    const form = route.formFileBytes ? await formPayload({ file: new File(['-'], 'photo.jpg') }) : undefined
    const refusal = { status: 409, errors: ['Заказ закрыт. Чтобы редактировать — сначала смените статус.'] }
    expect(await user.send(route.method)(path, {}, form), `${route.method} ${route.path}`).toMatchObject(refusal)
  }
})
