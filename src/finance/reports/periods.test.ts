import { afterEach, expect, it, vi } from 'vitest'
import { isoDateBefore, monthAgoIsoDate, monthStartIsoDate } from './periods'

afterEach(() => void vi.useRealTimers())

it.each([
  ['2026-03-15', '2026-02-15', '2025-03-15', '2026-01-01'],
  ['2026-03-31', '2026-02-28', '2025-03-31', '2026-01-01'],
  ['2024-03-30', '2024-02-29', '2023-03-30', '2024-01-01'],
  ['2026-05-31', '2026-04-30', '2025-05-31', '2026-03-01'],
  ['2026-01-31', '2025-12-31', '2025-01-31', '2025-11-01'],
  ['2024-02-29', '2024-01-29', '2023-03-01', '2023-12-01'],
])('on %s a month ago is %s, a year ago %s, and a quarter begins on %s', (today, monthAgo, yearAgo, quarter) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${today}T12:00`) })
  expect([monthAgoIsoDate(), isoDateBefore({ years: 1 }), monthStartIsoDate(2)]).toEqual([monthAgo, yearAgo, quarter])
})
