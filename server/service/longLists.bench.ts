import { sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { db } from '../core/database'
import { makeSampleCatalogue } from '../sample/catalogue'
import { addBookings, addCashShifts, addClients, addParts } from '../testing/fillShop'
import { measureRequest } from '../testing/measure'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'

useTestServer()

let list: (path: string) => Promise<{ content: unknown[] }>

/** What a shop has gathered in ten years. */
beforeAll(async () => {
  const { accountId, path: shop, administrator } = await openShop()
  list = (path) => administrator.get<unknown[]>(`${shop}/${path}`)
  await makeSampleCatalogue(db, accountId)
  await addClients(accountId, 1000, 10)
  await addParts(accountId, 20_000)
  await addCashShifts(accountId, 3000)
  await addBookings(accountId, 5000)
  await db.execute(sql`vacuum analyze`)
})

test.each([
  ['The first parts of the stock', 'warehouse-parts?take=50', 10],
  ['The whole stock', 'warehouse-parts', 250],
  ['The first bookings', 'booking-requests?take=50', 10],
  ['All bookings', 'booking-requests', 100],
  ['A page of the cash shifts', 'cashdesk/shifts', 20],
])('%s', async (title, path, mostMs) => {
  expect((await list(path)).content).not.toEqual([])
  await measureRequest(`${title} of ten years`, () => list(path), mostMs)
})
