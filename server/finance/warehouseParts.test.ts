import { eq, sum } from 'drizzle-orm'
import { beforeEach, expect, test } from 'vitest'
import type { WarehousePart } from '../../records/finance'
import { OrderStatus, type WorkOrder } from '../../records/orders'
import { db } from '../core/database'
import { makeWarehousePart } from '../sample/builders/finance'
import { makeOrder } from '../sample/builders/orders'
import { daysAgo } from '../sample/daysAgo'
import { partLines } from '../tables/orders'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let path: string
let user: SignedIn

beforeEach(async () => {
  const shop = await openShop()
  accountId = shop.accountId
  path = `${shop.path}/warehouse-parts`
  user = shop.administrator
})

const list = async (query = '') => (await user.get<WarehousePart[]>(`${path}${query}`)).content
const show = async (partId: string) => (await list()).find(({ Id }) => Id === partId)
const receive = (partId: string, Quantity: number) => user.post<WarehousePart>(`${path}/${partId}/receive`, { Quantity })
const writeOff = (partId: string, Quantity: number) => user.post<WarehousePart>(`${path}/${partId}/writeoff`, { Quantity })
const pieces = (ReceivedQuantity: number, CurrentQuantity: number) => ({ ReceivedQuantity, CurrentQuantity })
/** An order with a line that wants so many pieces of the part, and has none yet. */
const orderPieces = (PartId: string, Quantity: number, Status: OrderStatus, age = 0) =>
  makeOrder(db, accountId, { Status, CreatedAt: daysAgo(age), Parts: [{ PartId, Quantity }] })
const heldBy = async (orderId: string) => (await db.select().from(partLines).where(eq(partLines.OrderId, orderId)))[0]!.HeldQuantity

test('the stock shows what was ordered last first, and where it is', async () => {
  await makeWarehousePart(db, accountId, { Name: 'Фильтр', OrderedAt: daysAgo(3), ...pieces(2, 0) })
  await makeWarehousePart(db, accountId, { Name: 'Свеча', OrderedAt: daysAgo(1), ...pieces(0, 0) })
  await makeWarehousePart(db, accountId, { Name: 'Колодки', OrderedAt: daysAgo(2), ...pieces(4, 1) })

  expect((await list()).map((part) => [part.Name, part.StatusName])).toEqual([
    ['Свеча', 'Заказано'],
    ['Колодки', 'На складе'],
    ['Фильтр', 'Списано в заказ'],
  ])
  expect(await user.get(`${path}?take=1&skip=1`)).toMatchObject({ total: 3, content: [{ Name: 'Колодки' }] })
})

test('a part is added as ordered or as lying there, received beyond what was ordered, written off and deleted', async () => {
  const body = { Article: ' W 811/80 ', Brand: '', Name: 'Фильтр', SupplierCode: 'manual', OfferKey: null, PurchasePrice: 520.12345, OrderedQuantity: 3 }
  const { content: ordered } = await user.post<WarehousePart>(path, body)
  expect(ordered).toMatchObject({ Article: 'W 811/80', PurchasePrice: 520.1235, OrderedQuantity: 3, ...pieces(0, 0), ReceivedAt: null, StatusName: 'Заказано' })
  const { content: added } = await user.post<WarehousePart>(path, { ...body, AutoReceive: true })
  expect(added).toMatchObject({ ...pieces(3, 3), ReceivedAt: added.OrderedAt, StatusName: 'На складе' })

  expect((await receive(ordered.Id, 5)).content).toMatchObject({ OrderedQuantity: 3, ...pieces(5, 5), ReceivedAt: expect.any(String) })
  expect((await writeOff(ordered.Id, 4)).content).toMatchObject(pieces(5, 1))
  expect(await writeOff(ordered.Id, 2)).toMatchObject({ status: 409, errors: ['Недостаточно запчастей на складе. Доступно: 1'] })
  expect((await writeOff(ordered.Id, 1)).content).toMatchObject({ ...pieces(5, 0), StatusName: 'Списано в заказ' })

  const noPieces = { status: 400, errors: ['Количество должно быть больше 0'] }
  expect(await user.post(path, { ...body, Name: ' ' })).toMatchObject({ status: 400, errors: ['Название запчасти обязательно'] })
  expect(await user.post(path, { ...body, OrderedQuantity: 0 })).toMatchObject(noPieces)
  expect(await user.post(path, { ...body, PurchasePrice: -1 })).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
  for (const move of [receive, writeOff]) {
    expect(await move(added.Id, -1)).toMatchObject(noPieces)
    expect(await move(added.Id, 1.5)).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
  }

  const order = await orderPieces(added.Id, 2, OrderStatus.New)
  expect((await user.delete(`${path}/${added.Id}`)).status).toBe(200)
  expect(await receive(added.Id, 1)).toMatchObject({ status: 404, errors: [`Запчасть ${added.Id} не найдена`] })
  const { content } = await user.get<WorkOrder>(`accounts/${accountId}/auto-service-orders/${order}`)
  expect(content.Parts).toMatchObject([{ PartId: null, Name: 'Фильтр масляный', Quantity: 2 }])
})

test('finished orders get what they wait for when it comes, the oldest first; open ones take theirs with their next write', async () => {
  const part = await makeWarehousePart(db, accountId, pieces(0, 0))
  const open = await orderPieces(part, 2, OrderStatus.WaitingForParts, 9)
  const refused = await orderPieces(part, 2, OrderStatus.Refused, 8)
  const later = await orderPieces(part, 3, OrderStatus.Closed, 5)
  const earlier = await orderPieces(part, 2, OrderStatus.Completed, 7)
  const held = () => Promise.all([open, refused, earlier, later].map(heldBy))

  expect((await receive(part, 3)).content).toMatchObject(pieces(3, 0))
  expect(await held()).toEqual([0, 0, 2, 1])
  expect((await receive(part, 3)).content).toMatchObject(pieces(6, 1))
  expect(await held()).toEqual([0, 0, 2, 3])
  await user.put(`accounts/${accountId}/auto-service-orders/${open}/status`, { Status: OrderStatus.InProgress })
  expect(await held()).toEqual([1, 0, 2, 3])
})

test('of twenty who write off the last ten pieces at once ten are refused', async () => {
  for (let round = 0; round < 5; round++) {
    const part = await makeWarehousePart(db, accountId)
    const replies = await Promise.all(Array.from({ length: 20 }, () => writeOff(part, 1)))
    expect(replies.filter(({ status }) => status === 409)).toHaveLength(10)
    expect(await show(part)).toMatchObject(pieces(10, 0))
  }
})

test('no piece is lost and nobody waits for ever while parts come, go into orders and back, and are deleted', async () => {
  const orderPath = (orderId: string) => `accounts/${accountId}/auto-service-orders/${orderId}`
  for (let round = 0; round < 10; round++) {
    const kept = await makeWarehousePart(db, accountId, pieces(4, 4))
    const deleted = await makeWarehousePart(db, accountId, pieces(4, 4))
    const orders = await Promise.all(Array.from({ length: 6 }, () => makeOrder(db, accountId, { Parts: [{ PartId: kept, Quantity: 2 }, { PartId: deleted, Quantity: 3 }] })))
    const bodies = await Promise.all(orders.map(async (id) => (await user.get<WorkOrder>(orderPath(id))).content))

    const changes = orders.flatMap((id, at) => {
      const { Parts, ...order } = bodies[at]!
      const parts = Parts.map((line) => ({ ...line, Quantity: 1 + ((at + round) % 4) }))
      return [
        () => user.put(orderPath(id), { ...order, Parts: at % 2 ? parts : parts.toReversed() }),
        () => user.put(`${orderPath(id)}/status`, { Status: [OrderStatus.Completed, OrderStatus.Refused, OrderStatus.Closed][at % 3] }),
        () => receive(kept, 1),
        () => receive(deleted, 1),
      ]
    })
    changes.splice(round * 2, 0, () => user.delete(`${path}/${deleted}`))
    const replies = await Promise.all(changes.map((change) => change()))
    // An order may have been closed before its save, and the part deleted before its receipt.
    expect(replies.filter(({ status }) => ![200, 404, 409].includes(status))).toEqual([])

    const [{ held } = { held: null }] = await db.select({ held: sum(partLines.HeldQuantity).mapWith(Number) }).from(partLines).where(eq(partLines.PartId, kept))
    const { ReceivedQuantity, CurrentQuantity } = (await show(kept))!
    expect([ReceivedQuantity, CurrentQuantity + held!]).toEqual([10, 10])
  }
})
