import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { OrderStatus, type WorkOrder, type WorkOrderPartLine } from '../../../records/orders'
import { makeOrder, makePartLine } from '../../testing/makeOrder'
import { copyOrder } from './orderCopy'
import { draftFromOrder } from './orderDraft'
import { newLineKey, partLineFromApi } from './orderLines'

/** The order as the back end keeps it, and its answers by their keys. */
let stored: WorkOrder
let answers: Map<string | null, object>
/** What becomes of the next change. */
let fate: 'stored' | 'lost on its way' | 'stored, and its reply lost'

beforeEach(() => {
  answers = new Map()
  fate = 'stored'
  vi.stubGlobal('fetch', async (_path: string, { method, body, headers }: RequestInit) => {
    if (method === 'GET') return Response.json({ Status: 200, Content: stored })
    const key = new Headers(headers).get('Idempotency-Key')
    if (answers.has(key)) return Response.json(answers.get(key))
    if (new Headers(headers).get('If-Unchanged')?.startsWith('-')) return Response.json({ Status: 412, Errors: ['Некорректный запрос'] })
    const isLost = fate !== 'stored'
    const wanted = JSON.parse(String(body)) as WorkOrder
    if (stored.Status === OrderStatus.Closed && wanted.Status !== OrderStatus.Completed) return Response.json({ Status: 409, Errors: ['Заказ закрыт'] })
    if (fate !== 'lost on its way') {
      stored = { ...stored, ...wanted, Parts: wanted.Parts.map((line) => ({ ...line, Id: line.Id ?? `part-${++lineCount}` }) as WorkOrderPartLine) }
      answers.set(key, { Status: 200, Content: stored })
    }
    fate = 'stored'
    if (isLost) throw new TypeError('Failed to fetch')
    return Response.json({ Status: 200, Content: stored })
  })
})
let lineCount = 0

afterEach(() => vi.unstubAllGlobals())

function open(order: Partial<WorkOrder>) {
  stored = makeOrder(order)
  let shown = draftFromOrder(stored)
  const copy = copyOrder(shown, { accountId: 'account-1', show: (draft) => (shown = draft) })
  return { ...copy, addPart: (Name: string) => copy.changeParts((lines) => [...lines, { ...partLineFromApi(makePartLine({ Name })), key: newLineKey(), Id: null }]), show: () => shown }
}
const parts = () => stored.Parts.map(({ Name, Quantity }) => `${Name} ${Quantity}`).join(', ')

it.each(['lost on its way', 'stored, and its reply lost'] as const)('stores each new line once when a first try was %s', async (what) => {
  const copy = open({ Parts: [makePartLine({ Name: 'Масло' })] })
  copy.addPart('Фильтр')
  fate = what
  await expect(copy.store()).rejects.toThrow()
  // A colleague finds the line, and changes it; the user adds another one.
  stored = { ...stored, Parts: stored.Parts.map((line) => ({ ...line, Quantity: 4 })) }
  copy.addPart('Свеча')
  await copy.store()
  expect(parts()).toBe(what === 'lost on its way' ? 'Масло 4, Фильтр 1, Свеча 1' : 'Масло 4, Фильтр 4, Свеча 1')
  expect(copy.hasChanges()).toBe(false)
  expect(copy.show().Parts.map(({ Id }) => Id)).toEqual(stored.Parts.map(({ Id }) => Id))
})

it('is closed once, though the reply to a first try was lost', async () => {
  const copy = open({ Status: OrderStatus.Completed })
  copy.addPart('Фильтр')
  fate = 'stored, and its reply lost'
  await expect(copy.store(OrderStatus.Closed)).rejects.toThrow()
  expect((await copy.store(OrderStatus.Closed)).Errors).toBeUndefined()
  expect([copy.getStatus(), parts(), answers.size]).toEqual([OrderStatus.Closed, 'Фильтр 1', 1])
})

it('tells what it couldn’t store when a colleague has closed the order', async () => {
  const copy = open({ Status: OrderStatus.Completed })
  copy.changeFields({ Notes: 'Позвонить' })
  stored = { ...stored, Status: OrderStatus.Closed }
  for (const status of [undefined, OrderStatus.Closed, OrderStatus.Completed]) expect((await copy.store(status)).Errors).toEqual(['Заказ закрыт'])
  expect(copy.hasChanges()).toBe(true)
})
