import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, test } from 'vitest'
import type { WarehousePart } from '../../records/finance'
import { Module } from '../../records/modules'
import { OrderStatus, type PartLineBody, type WorkOrder } from '../../records/orders'
import { db } from '../core/database'
import { makeWarehousePart } from '../sample/builders/finance'
import { makeAccount } from '../sample/builders/operator'
import { makeOrder } from '../sample/builders/orders'
import { warehouseParts } from '../tables/finance'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let user: SignedIn

beforeEach(async () => {
  ({ accountId, administrator: user } = await openShop())
})

const lineOf = (fields: Partial<PartLineBody>): PartLineBody => ({
  Id: null,
  Name: 'Фильтр масляный',
  SupplierCode: 'warehouse',
  PurchasePrice: 520,
  SalePrice: 676,
  Quantity: 1,
  MarkupPercent: 30,
  ...fields,
})
const pathOf = (orderId: string) => `accounts/${accountId}/auto-service-orders/${orderId}`
/** Saves the order with these part lines alone. */
async function saveParts(orderId: string, Parts: PartLineBody[]) {
  const { content: order } = await user.get<WorkOrder>(pathOf(orderId))
  return (await user.put<WorkOrder>(pathOf(orderId), { ...order, Parts })).content
}
const setStatus = (orderId: string, Status: number) => user.put(`${pathOf(orderId)}/status`, { Status })
const list = async () => (await user.get<WarehousePart[]>(`accounts/${accountId}/warehouse-parts`)).content
const inStock = async (partId: string) => (await db.select().from(warehouseParts).where(eq(warehouseParts.Id, partId)))[0]?.CurrentQuantity
const receive = (partId: string, Quantity: number) => user.post(`accounts/${accountId}/warehouse-parts/${partId}/receive`, { Quantity })

test('a line takes its pieces from the stock and gives back what it no longer needs', async () => {
  const part = await makeWarehousePart(db, accountId)
  const id = await makeOrder(db, accountId)
  const { Parts: lines } = await saveParts(id, [lineOf({ PartId: part, Quantity: 4 })])
  expect(lines[0]!.PartId).toBe(part)
  expect(await inStock(part)).toBe(6)

  // The editor sends back what it has received, and saves again without a change.
  await saveParts(id, lines)
  expect(await inStock(part)).toBe(6)
  await saveParts(id, [{ ...lines[0]!, Quantity: 7 }])
  expect(await inStock(part)).toBe(3)
  await saveParts(id, [{ ...lines[0]!, Quantity: 2 }])
  expect(await inStock(part)).toBe(8)

  await setStatus(id, OrderStatus.Refused)
  expect(await inStock(part)).toBe(10)
  await setStatus(id, OrderStatus.Deleted)
  expect(await inStock(part)).toBe(10)
  await setStatus(id, OrderStatus.InProgress)
  expect(await inStock(part)).toBe(8)
  await saveParts(id, [])
  expect(await inStock(part)).toBe(10)
})

test('no piece is sold twice, however many orders want it at once', async () => {
  const [oil, filter] = [await makeWarehousePart(db, accountId), await makeWarehousePart(db, accountId, { CurrentQuantity: 5 })]
  const ids = await Promise.all(Array.from({ length: 8 }, () => makeOrder(db, accountId)))
  const chosen = [lineOf({ PartId: oil, Quantity: 3 }), lineOf({ PartId: filter })]
  await Promise.all(ids.map((id, at) => saveParts(id, at % 2 ? chosen : chosen.toReversed())))
  expect([await inStock(oil), await inStock(filter)]).toEqual([0, 0])

  await Promise.all([...ids.map((id) => setStatus(id, OrderStatus.Refused)), receive(oil, 2)])
  expect([await inStock(oil), await inStock(filter)]).toEqual([12, 5])
})

test('a line that waits for pieces gets them with the next write of its order', async () => {
  const part = await makeWarehousePart(db, accountId, { CurrentQuantity: 1 })
  const id = await makeOrder(db, accountId)
  await saveParts(id, [lineOf({ PartId: part, Quantity: 3 })])
  await receive(part, 5)
  expect(await inStock(part)).toBe(5)
  await setStatus(id, OrderStatus.InProgress)
  expect(await inStock(part)).toBe(3)
})

describe("a supplier's offer", () => {
  const offer = lineOf({ SupplierCode: 'rossko', OfferKey: 'a:1', Quantity: 2, PurchasePrice: 300 })
  test('counts as ordered, follows its line until it arrives, and goes with it', async () => {
    const id = await makeOrder(db, accountId)
    const { Parts: lines } = await saveParts(id, [offer])
    const [line] = lines
    const [ordered] = await list()
    expect(ordered).toMatchObject({ Id: line!.PartId, OfferKey: 'a:1', OrderedQuantity: 2, ReceivedQuantity: 0, StatusName: 'Заказано' })

    // The editor has forgotten the offer's key by now.
    await saveParts(id, [{ ...line!, OfferKey: null, Quantity: 3, PurchasePrice: 310 }])
    expect(await list()).toMatchObject([{ Id: ordered!.Id, OfferKey: 'a:1', OrderedQuantity: 3, PurchasePrice: 310 }])
    await saveParts(id, [])
    expect(await list()).toEqual([])
  })

  test('stays on order without its line while another order waits for it', async () => {
    const [first, second] = [await makeOrder(db, accountId), await makeOrder(db, accountId)]
    const { Parts: lines } = await saveParts(first, [offer])
    const PartId = lines[0]!.PartId!
    await saveParts(second, [lineOf({ PartId, Quantity: 1 })])

    await saveParts(first, [])
    expect(await list()).toMatchObject([{ Id: PartId, OrderedQuantity: 2, StatusName: 'Заказано' }])
    await receive(PartId, 2)
    await setStatus(second, OrderStatus.InProgress)
    expect(await inStock(PartId)).toBe(1)
  })

  test('goes with its line if the other order was refused', async () => {
    const [first, second] = [await makeOrder(db, accountId), await makeOrder(db, accountId)]
    const { Parts: lines } = await saveParts(first, [offer])
    await saveParts(second, [lineOf({ PartId: lines[0]!.PartId })])
    await setStatus(second, OrderStatus.Refused)
    await saveParts(first, [])
    expect(await list()).toEqual([])
  })

  test('stays in the stock once a piece has arrived', async () => {
    const id = await makeOrder(db, accountId)
    const { Parts: lines } = await saveParts(id, [offer])
    await receive(lines[0]!.PartId!, 2)
    await saveParts(id, [{ ...lines[0]!, Quantity: 1 }])
    expect(await list()).toMatchObject([{ OrderedQuantity: 2, CurrentQuantity: 1 }])
    await saveParts(id, [])
    expect(await list()).toMatchObject([{ OrderedQuantity: 2, CurrentQuantity: 2 }])
  })
})

test('a line has no tie without the warehouse, nor to what another shop keeps or nobody any more', async () => {
  const foreign = await makeWarehousePart(db, (await makeAccount(db)).accountId)
  const gone = await makeWarehousePart(db, accountId)
  const id = await makeOrder(db, accountId)
  const { Parts: lines } = await saveParts(id, [lineOf({ PartId: foreign }), lineOf({ PartId: id, OfferKey: 'a:1' }), lineOf({ PartId: gone, Quantity: 2 })])
  expect(lines.map((line) => line.PartId)).toEqual([null, null, gone])
  expect(await inStock(foreign)).toBe(10)

  await db.delete(warehouseParts).where(eq(warehouseParts.Id, gone))
  expect((await saveParts(id, lines)).Parts).toMatchObject([{ PartId: null }, { PartId: null }, { PartId: null, Quantity: 2 }])

  await user.put(`accounts/${accountId}/module-settings/${Module.Warehouse}`, { Enabled: false, Cascade: false })
  const part = await makeWarehousePart(db, accountId)
  expect((await saveParts(id, [lineOf({ PartId: part }), lineOf({ OfferKey: 'a:2' })])).Parts).toMatchObject([{ PartId: null }, { PartId: null }])
  expect(await inStock(part)).toBe(10)
})
