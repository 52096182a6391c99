import { expect, test } from 'vitest'
import { OrderStatus } from '../../records/orders'
import { db } from '../core/database'
import { makeAccount, makeDefect, makeDeposit, makeOrder, makePhoto } from '../sample/builders'
import { formPayload } from '../testing/formPayload'
import { signIn, useTestServer } from '../testing/testServer'
import { ordersRoutes } from './routes'

useTestServer()

/** Enough for every endpoint: each reads its own fields. */
const body = {
  Amount: 1,
  Description: 'x',
  Severity: 0,
  PartName: 'x',
  Qty: 1,
  PricePerUnit: 1,
  Lines: [],
  HasSpareWheel: true,
  HasJack: true,
  HasFirstAidKit: true,
  HasFireExtinguisher: true,
  HasWarningTriangle: true,
  HasAudioSystem: true,
}
const records: Record<string, (orderId: string) => Promise<string>> = {
  depositId: (orderId) => makeDeposit(db, orderId),
  defectId: (orderId) => makeDefect(db, orderId),
  photoId: (orderId) => makePhoto(db, orderId),
}

test('nothing that belongs to a closed order is written before its status has changed', async () => {
  const { accountId, administratorId } = await makeAccount(db)
  const user = await signIn(administratorId)
  const writes = ordersRoutes.filter((route) => route.method !== 'GET' && route.path.includes(':orderId/') && !route.path.endsWith('/status'))
  expect(writes.length).toBeGreaterThan(10)
  for (const route of writes) {
    const orderId = await makeOrder(db, accountId, { Status: OrderStatus.Closed })
    let path = route.path.replace(':accountId', accountId).replace(':orderId', orderId)
    for (const [mark, name] of path.matchAll(/:(\w+)/g)) path = path.replace(mark, await records[name!]!(orderId))
    const send = { POST: user.post, PUT: user.put, DELETE: user.delete, GET: user.get }[route.method]
    const reply = await send(path, body, route.formFileBytes ? await formPayload({ file: new File(['-'], 'photo.jpg') }) : undefined)
    expect(reply, `${route.method} ${route.path}`).toMatchObject({ status: 409, errors: ['Заказ закрыт. Чтобы редактировать — сначала смените статус.'] })
  }
})
