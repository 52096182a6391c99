import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { OrderStatus, type WorkOrder, type WorkOrderBody } from '../../../records/orders'
import { makeOrder, makeServiceLine } from '../../testing/makeOrder'
import { copyOrder } from './orderCopy'
import { draftFromOrder } from './orderDraft'

/** The order as the back end keeps it. */
let stored: WorkOrder
let sent: WorkOrderBody[]
/** The next change is made, and its reply lost. */
let losesReply: boolean

beforeEach(() => {
  sent = []
  losesReply = false
  vi.stubGlobal('fetch', async (_path: string, { method, body }: RequestInit) => {
    if (method === 'GET') return Response.json({ Status: 200, Content: stored })
    const wanted = JSON.parse(String(body)) as WorkOrder
    sent.push(wanted)
    if (stored.Status === OrderStatus.Closed && wanted.Status !== OrderStatus.Completed) return Response.json({ Status: 409, Errors: ['Заказ закрыт'] })
    stored = { ...stored, ...wanted, Services: wanted.Services.map((line, at) => ({ ...line, Id: line.Id ?? `service-line-${at}` })) }
    if (!losesReply) return Response.json({ Status: 200, Content: stored })
    losesReply = false
    throw new TypeError('Failed to fetch')
  })
})

afterEach(() => vi.unstubAllGlobals())

function open(order: Partial<WorkOrder>) {
  stored = makeOrder(order)
  return copyOrder(draftFromOrder(stored), { accountId: 'account-1', path: 'api/order', show: () => {} })
}

it('is closed with a new line, though the reply to a first try was lost, and closed no second time', async () => {
  const copy = open({ Status: OrderStatus.Completed })
  copy.changeServices((lines) => [...lines, { ...makeServiceLine(), key: 'new_1', Id: null }])
  losesReply = true
  await expect(copy.store(OrderStatus.Closed)).rejects.toThrow()
  expect((await copy.store(OrderStatus.Closed)).Errors).toBeUndefined()
  expect(copy.getStatus()).toBe(OrderStatus.Closed)
  expect(copy.hasChanges()).toBe(false)
  expect(sent).toHaveLength(1)
})

it('tells what it couldn’t store when a colleague has closed the order', async () => {
  const copy = open({ Status: OrderStatus.Completed })
  copy.changeFields({ Notes: 'Позвонить' })
  stored = { ...stored, Status: OrderStatus.Closed }
  for (const status of [undefined, OrderStatus.Closed, OrderStatus.Completed]) expect((await copy.store(status)).Errors).toEqual(['Заказ закрыт'])
  expect(copy.hasChanges()).toBe(true)
})
