import { afterEach, expect, it, vi } from 'vitest'
import { OrderStatus } from '../../records/orders'
import { confirmStatusChange } from './orderStatus'

const { New, InProgress, Completed, Refused, Deleted, Closed } = OrderStatus

afterEach(() => vi.unstubAllGlobals())

it.each([
  [Completed, Closed, /^Закрыть заказ\?/],
  [Closed, Completed, /^Раскрыть заказ/],
  [InProgress, Completed, /^Завершить заказ\?/],
  [InProgress, Refused, /^Отменить заказ\?/],
])('asks about the step from %i to %i', (current, wanted, question) => {
  const ask = vi.fn((_question: string) => false)
  vi.stubGlobal('confirm', ask)
  expect(confirmStatusChange(current, wanted)).toBe(false)
  expect(ask.mock.lastCall?.[0]).toMatch(question)
  ask.mockReturnValue(true)
  expect(confirmStatusChange(current, wanted)).toBe(true)
})

it('brings a deleted order back without a question, and changes nothing into itself', () => {
  vi.stubGlobal('confirm', vi.fn(() => expect.unreachable()))
  expect(confirmStatusChange(Deleted, New)).toBe(true)
  expect(confirmStatusChange(Closed, Closed)).toBe(false)
})
