import { sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import type { CatalogService } from '../../records/catalogues'
import type { Master, WarehousePart } from '../../records/finance'
import { MasterPricingMode, type OrderListItem, type WorkOrder, type WorkOrderBody } from '../../records/orders'
import { db } from '../core/database'
import { makeSampleCatalogue } from '../sample/catalogue'
import { makeSampleClients } from '../sample/clients'
import { addOrders } from '../testing/fillShop'
import { measureChange, measureRequest } from '../testing/measure'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

const FEW = 10_000
const MANY = 100_000

let accountId: string
let user: SignedIn
let amongFew: Awaited<ReturnType<typeof measureEditor>>
const get = async <Content>(path: string) => (await user.get<Content>(`accounts/${accountId}/${path}`)).content

beforeAll(async () => {
  ({ accountId, administrator: user } = await openShop())
  await makeSampleCatalogue(db, accountId)
  await makeSampleClients(db, accountId)
  await addOrders(accountId, 1, FEW, { latest: MANY })
  await db.execute(sql`vacuum analyze`)
  amongFew = await measureEditor(FEW)
  await addOrders(accountId, FEW + 1, MANY)
  await db.execute(sql`vacuum analyze`)
})

/** Opens an order, and saves it again and again with 40 lines of which each has changed. */
async function measureEditor(orderCount: number) {
  const [latest] = await get<OrderListItem[]>('auto-service-orders?take=1')
  const path = `auto-service-orders/${latest!.Id}`
  const open = await measureRequest(`Opening one of ${orderCount} orders`, () => get(path), 50)

  const services = await get<CatalogService[]>('auto-service-services')
  const masters = await get<Master[]>('auto-service-masters')
  const parts = await get<WarehousePart[]>('warehouse-parts')
  let order = await get<WorkOrder>(path)
  let price = 1000
  async function change() {
    price++
    const pay = { MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 40 }
    const body: WorkOrderBody = {
      ...order,
      Services: services
        .slice(0, 20)
        .map(({ Id }, at) => ({ Id: order.Services[at]?.Id, ServiceId: Id, ClientPricingMode: 0, ClientPrice: price, MasterId: masters[at % masters.length]!.Id, ...pay })),
      Parts: parts.slice(0, 20).map((part, at) => ({ ...part, Id: order.Parts[at]?.Id, PartId: part.Id, SalePrice: price, Quantity: 1 + (price % 2), MarkupPercent: 0 })),
    }
    const { content } = await user.put<WorkOrder>(`accounts/${accountId}/${path}`, body)
    expect(content.Services.length + content.Parts.length).toBe(40)
    order = content
  }
  const save = await measureChange('Saving it with 40 lines', change, 60)
  return { open, save }
}

test(`the editor takes as long among ${MANY} orders as among ${FEW}`, async () => {
  const amongMany = await measureEditor(MANY)
  // The fastest runs: all others tell of what the machine was busy with besides.
  expect(amongMany.open.fastestMs).toBeLessThan(amongFew.open.fastestMs * 1.5)
  expect(amongMany.save.fastestMs).toBeLessThan(amongFew.save.fastestMs * 1.5)
})

test.each([
  ['the newest', 'status=active'],
  ['far down', 'status=active&skip=20000'],
  ['by client', 'status=active&sort=ClientName&dir=asc'],
  ['by client, backwards', 'status=active&sort=ClientName&dir=desc'],
  ['by status', 'status=active&sort=Status&dir=asc'],
  ['refused ones', 'status=5&sort=UpdatedAt'],
])('a page of the orders: %s', async (order, query) => {
  await measureRequest(`Page of ${MANY} orders, ${order}`, () => get(`auto-service-orders?${query}`), 50)
})

test.each([
  ['ежо', 50],
  ['грм', 50],
  ['98765', 50],
  ['диагностика', 50],
  ['масло', 100],
  ['замена', 100],
])('a search for "%s"', async (typed, mostMs) => {
  const search = () => get<OrderListItem[]>(`auto-service-orders?status=active&search=${encodeURIComponent(typed)}`)
  expect(await search()).not.toEqual([])
  await measureRequest(`Search for "${typed}" among them`, search, mostMs)
})
