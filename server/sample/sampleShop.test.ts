import { sql } from 'drizzle-orm'
import { afterEach, expect, test, vi } from 'vitest'
import { db } from '../core/database'
import { clockOf } from '../core/days'
import { settings } from '../core/settings'
import { cashShifts } from '../tables/finance'
import { orders } from '../tables/orders'
import { useTestServer } from '../testing/testServer'
import { makeSampleShop } from './sampleShop'

useTestServer([])

const { timeZone } = settings
afterEach(() => {
  settings.timeZone = timeZone
  vi.useRealTimers()
})

test.each([
  ['early on a Sunday, which is Saturday elsewhere', 'Europe/Moscow', '2027-01-02T22:30:00Z', '2027-01-03'],
  ['late on a Sunday, which is Monday elsewhere', 'America/Sao_Paulo', '2027-01-04T02:30:00Z', '2027-01-03'],
])('the sample shop made %s, in %s, works by the service’s clock', async (_title, place, now, today) => {
  settings.timeZone = place
  vi.useFakeTimers({ now: new Date(now), toFake: ['Date'] })
  await db.execute(sql`truncate "Account" cascade`)
  await db.transaction((tx) => makeSampleShop(tx, { administrator: '', employee: '' }))

  const visits = (await db.select().from(orders)).map(({ PlannedStartAt }) => clockOf(PlannedStartAt!))
  expect(visits.filter((visit) => visit.startsWith(today)).length).toBeGreaterThan(5)
  expect(visits.filter((visit) => !/T(09|1\d):[03]0/.test(visit))).toEqual([])
  const openings = (await db.select().from(cashShifts)).map(({ OpenedAt }) => clockOf(OpenedAt))
  expect(new Set(openings.map((opening) => opening.slice(11)))).toEqual(new Set(['08:50:00']))
})
