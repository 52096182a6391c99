import { afterEach, expect, it, vi } from 'vitest'
import { activitySectionLabel } from '../activityLog/activityLabels'
import { lastDays } from './AccountDashboardPage'
import { mergeByLabel } from './mergeByLabel'

afterEach(() => void vi.useRealTimers())

it('asks for the days of UTC, today included', () => {
  vi.useFakeTimers({ now: new Date('2025-03-10T01:00:00+03:00') })
  expect(lastDays(7)).toEqual({ from: '2025-03-03', to: '2025-03-09' })
})

it('counts together what reads the same', () => {
  const counts = { '/clients': 5, '/accounts/{id}/orders': 4, '/accounts/{id}/orders/{id}/edit': 3, '/masters': 5 }
  expect(mergeByLabel(Object.entries(counts).map(([Key, Count]) => ({ Key, Count })), activitySectionLabel)).toEqual([
    { label: 'Заказ-наряды', count: 7, keys: ['/accounts/{id}/orders', '/accounts/{id}/orders/{id}/edit'] },
    { label: 'Клиенты', count: 5, keys: ['/clients'] },
    { label: 'Мастера', count: 5, keys: ['/masters'] },
  ])
})
