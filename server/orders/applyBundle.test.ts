/*
 * Applies bundles to orders over HTTP, as the administrator of a shop opened anew for each test,
 * and checks the lines that come of them. The first test follows prices and quantities from bundle
 * items to the order's total. The others cover two requests at the same moment and the cases in
 * which an order or a bundle is refused.
 */
import { beforeEach, expect, test } from 'vitest'
import { orderTotal } from '../../records/lineAmounts'
import { OrderStatus, type WorkOrder } from '../../records/orders'
import { db } from '../core/database'
import { makeBundle, makeService } from '../sample/builders/catalogues'
import { makeAccount } from '../sample/builders/operator'
import { makeOrder } from '../sample/builders/orders'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let administrator: SignedIn

beforeEach(async () => {
  ({ accountId, administrator } = await openShop())
})

const apply = (orderId: string, BundleId: string) =>
  administrator.post<WorkOrder>(`accounts/${accountId}/auto-service-orders/${orderId}/apply-bundle`, { BundleId })

// Covers both ways an item can go. Whole quantities stay quantities; 1.25 of a service becomes
// hours at a rate of 2000, and 4.5 of a part becomes a single piece priced for the whole amount.
test('an order costs what the bundle costs, fractions included', async () => {
  const service = await makeService(db, accountId, { Name: 'Замена масла' })
  const bundle = await makeBundle(db, accountId, {
    items: [
      { ServiceId: service, DefaultQuantity: 2, DefaultPrice: 900 },
      { PartName: 'Масло', PartArticle: '5W-40', DefaultQuantity: 4.5, DefaultPrice: 333.33 },
      { ServiceId: service, DefaultQuantity: 1.25, DefaultPrice: 2000 },
      { PartName: 'Фильтр', DefaultQuantity: 3, DefaultPrice: 0.1 },
      { PartName: 'Шайба', DefaultPrice: null },
    ],
  })
  const orderId = await makeOrder(db, accountId)

  const { content: order } = await apply(orderId, bundle)
  const work = { ServiceId: service, ServiceName: 'Замена масла', MasterId: null, MasterPricingMode: 1 }
  expect(order.Services).toMatchObject([
    { ...work, ClientPricingMode: 0, ClientPrice: 900, ClientQuantity: 2, ClientHourlyRate: null, ClientHours: null },
    { ...work, ClientPricingMode: 1, ClientPrice: null, ClientQuantity: null, ClientHourlyRate: 2000, ClientHours: 1.25 },
  ])
  const part = { Brand: '', SupplierCode: 'manual', OfferKey: null, PurchasePrice: 0, MarkupPercent: 0 }
  // 4.5 × 333.33 is 1499.985, rounded to 1499.99. The quantity moves into the name with a decimal
  // comma, so the reader still sees how much was sold. A missing price becomes 0.
  expect(order.Parts).toMatchObject([
    { ...part, Name: 'Масло (4,5)', Article: '5W-40', SalePrice: 1499.99, Quantity: 1 },
    { ...part, Name: 'Фильтр', Article: '', SalePrice: 0.1, Quantity: 3 },
    { ...part, Name: 'Шайба', SalePrice: 0, Quantity: 1 },
  ])
  // 5800.29 in all, the same as the bundle's items add up to, with the washer adding nothing.
  expect(orderTotal(order)).toBe(1800 + 2500 + 1499.99 + 0.3)
})

test('two people who apply bundles at once both find their lines in the order', async () => {
  const bundle = await makeBundle(db, accountId, { items: [{ PartName: 'Масло' }, { PartName: 'Фильтр' }] })
  const orderId = await makeOrder(db, accountId)
  // Neither request may work from lines read before the other has stored its own, or one pair
  // could be lost or overwritten.
  const replies = await Promise.all([apply(orderId, bundle), apply(orderId, bundle)])
  // Whichever goes first sees its own 2 lines and the other sees 4. Sorting makes the order of
  // arrival irrelevant.
  expect(replies.map((reply) => reply.content.Parts.length).toSorted()).toEqual([2, 4])
})

test('a closed order takes no bundle, and an inactive bundle goes into none', async () => {
  const bundle = await makeBundle(db, accountId, { items: [{}] })
  const inactive = await makeBundle(db, accountId, { IsActive: false })
  // Belongs to another account, made just for this bundle.
  const foreign = await makeBundle(db, (await makeAccount(db)).accountId)
  const open = await makeOrder(db, accountId)
  const closed = await makeOrder(db, accountId, { Status: OrderStatus.Closed })

  // The bundle is fine here, so the refusal comes from the state of the order alone.
  expect(await apply(closed, bundle)).toMatchObject({ status: 409, errors: ['Заказ закрыт. Чтобы редактировать — сначала смените статус.'] })
  expect(await apply(open, inactive)).toMatchObject({ status: 409, errors: ['Комплекс отключён'] })
  // Text that isn't an id at all is answered like an unknown bundle, not with a database error.
  expect(await apply(open, 'нет')).toMatchObject({ status: 404, errors: ['Комплекс не найден'] })
  // A bundle that exists elsewhere gets 403, apart from the 404 for one that doesn't exist.
  expect(await apply(open, foreign)).toMatchObject({ status: 403, errors: ['Комплекс не принадлежит аккаунту заказа'] })
})
