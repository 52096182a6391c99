import { eq, sql } from 'drizzle-orm'
import type { PgTable } from 'drizzle-orm/pg-core'
import { afterAll, beforeAll, test } from 'vitest'
import { db } from '../core/database'
import { routes } from '../routes'
import { makeBookingRequest } from '../sample/builders/catalogues'
import { makeClient, makeRecommendation, makeVehicle } from '../sample/builders/clients'
import { makeCashOperation, makeCashShift, makeMaster, makeSalaryExclusion, makeSalaryPayment } from '../sample/builders/finance'
import { makeDefect, makeOrder, makePhoto } from '../sample/builders/orders'
import { renewClientSearch } from '../search/clientSearch'
import { bookingRequests } from '../tables/catalogues'
import { clients, recommendations, vehicles } from '../tables/clients'
import { cashOperations, salaryPayments } from '../tables/finance'
import { defects, orders, photos } from '../tables/orders'
import { measureOthers } from '../testing/measure'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'
import { createServer } from './createServer'

useTestServer()

const ROWS = 100_000

const server = createServer(routes)
let port: number
let full: Awaited<ReturnType<typeof openShop>>
let other: Awaited<ReturnType<typeof openShop>>
/** The records that have so many others below them. */
const below = { order: '', vehicle: '', master: '' }

beforeAll(async () => {
  port = Number(new URL(await server.listen({ port: 0, host: '127.0.0.1' })).port)
  full = await openShop()
  other = await openShop()
  const { accountId } = full
  below.master = await makeMaster(db, accountId)
  const client = await makeClient(db, accountId)
  below.vehicle = await makeVehicle(db, client, { VIN: 'XW8ZZZ61ZEG061733'.repeat(10) })
  await multiply(vehicles)
  await renewClientSearch(db, eq(clients.Id, client))
  below.order = await makeOrder(db, accountId, { PlannedStartAt: '2030-01-01T10:00:00Z' })
  await multiply(orders)
  await makeSalaryExclusion(db, accountId, below.order)
  await makeDefect(db, below.order)
  await multiply(defects)
  await makePhoto(db, below.order)
  await multiply(photos)
  await makeRecommendation(db, below.vehicle)
  await multiply(recommendations)
  await makeSalaryPayment(db, below.master)
  await multiply(salaryPayments)
  await makeBookingRequest(db, accountId)
  await multiply(bookingRequests)
  await makeCashOperation(db, accountId, await makeCashShift(db, accountId))
  await multiply(cashOperations)
  await db.execute(sql`vacuum analyze`)
})
afterAll(() => server.close())

/** Stores the only row of a table again and again. */
const multiply = (table: PgTable) =>
  db.execute(sql`
    insert into ${table} select another.* from ${table} one, generate_series(2, ${ROWS}::int) number,
      jsonb_populate_record(one, jsonb_build_object('Id', gen_random_uuid(), 'OrderNumber', number)) another`)

test.each([
  ['operations of the open shift', 'cashdesk/current'],
  ['operations in the list of shifts', 'cashdesk/shifts'],
  ['bookings', 'booking-requests'],
  ['recommendations', () => `auto-service-vehicles/${below.vehicle}/recommendations`],
  ['payments', () => `auto-service-masters/${below.master}/salary-payments`],
  ['defects', () => `auto-service-orders/${below.order}/defects`],
  ['vehicles of a client', 'auto-service-clients'],
  ['photos', () => `auto-service-orders/${below.order}/photos`],
  ['planned orders', 'auto-service-orders/planning?from=2030-01-01T00:00:00Z&to=2030-01-02T00:00:00Z'],
])(`${ROWS} %s, and nobody else waits for them`, async (title, path) => {
  await measureOthers(`${ROWS} ${title}`, listOfFull(typeof path === 'string' ? path : path()), () => other.administrator.get(`${other.path}/auto-service-orders`))
})

test('nor does anybody with a long list of his own', async () => {
  await db.execute(sql`update ${bookingRequests} set "AccountId" = ${other.accountId} where "Id" in (select "Id" from ${bookingRequests} limit 30000)`)
  await measureOthers(`${ROWS} bookings, for somebody with 30000`, listOfFull('booking-requests'), () => other.administrator.get(`${other.path}/booking-requests`))
})

const listOfFull = (path: string) => ({
  port,
  request: `GET /api/${full.path}/${path} HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\nAuthorization: Bearer ${full.administrator.token}\r\n\r\n`,
  isLong: true,
})
