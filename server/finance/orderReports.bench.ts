import { sql } from 'drizzle-orm'
import { beforeAll, describe, expect, test } from 'vitest'
import type { ProfitReport, SalaryReport } from '../../records/finance'
import { db } from '../core/database'
import { makeSampleCatalogue } from '../sample/catalogue'
import { makeSampleClients } from '../sample/clients'
import { addOrders } from '../testing/fillShop'
import { median, measureRequest, slowest, timeMs } from '../testing/measure'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

const ORDERS = 100_000

let accountId: string
let user: SignedIn

beforeAll(async () => {
  ({ accountId, administrator: user } = await openShop())
  await makeSampleCatalogue(db, accountId)
  await makeSampleClients(db, accountId)
  await addOrders(accountId, 1, ORDERS)
  await db.execute(sql`
    insert into "SalaryPayment" ("Id", "MasterId", "Amount", "PaidAt")
    select gen_random_uuid(), "Id", 50000, current_date - 30 * month from "Master", generate_series(0, 57) month where "AccountId" = ${accountId}`)
  await db.execute(sql`
    insert into "SalaryExclusion" ("Id", "AccountId", "OrderId", "ExcludedByUserName")
    select gen_random_uuid(), ${accountId}, "Id", '' from "WorkOrder" where "AccountId" = ${accountId} and "OrderNumber" % 1000 = 0`)
  await db.execute(sql`vacuum analyze`)
})

const daysAgo = (days: number) => new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString().slice(0, 10)
const pathOf = (list: string, from: number, to = 0) => `accounts/${accountId}/${list}?dateFrom=${daysAgo(from)}&dateTo=${daysAgo(to)}`
const showSalary = async (from: number, to: number) => (await user.get<SalaryReport>(pathOf('salary', from, to))).content
const showProfit = async (from: number, to: number) => (await user.get<ProfitReport>(pathOf('profit-report', from, to))).content

describe.each([
  ['the last month', 30, 0],
  ['a month two years ago', 760, 730],
  ['the last year', 365, 0],
])(`%s among ${ORDERS} orders`, (period, from, to) => {
  test('salary', async () => {
    expect((await showSalary(from, to)).Masters.length).toBeGreaterThan(5)
    await measureRequest(`Salary report of ${period} among ${ORDERS} orders`, () => showSalary(from, to), 150)
  })
  test('profit', async () => {
    expect((await showProfit(from, to)).PartsCount).toBeGreaterThan(3000)
    await measureRequest(`Profit report of ${period} among ${ORDERS} orders`, () => showProfit(from, to), 150)
  })
})

test.each(['salary/lines', 'profit-report/parts', 'profit-report/services', 'profit-report/master-works'])('the lines of a year: %s', async (list) => {
  const showLines = async () => expect((await user.get<object[]>(`${pathOf(list, 365)}&skip=${list.endsWith('services') ? 0 : 1000}`)).content).toHaveLength(50)
  await measureRequest(`Fifty lines of a year, ${list}`, showLines, 200)
})

test.each([
  ['salary report of a year', () => pathOf('salary', 365)],
  ['profit report of a year', () => pathOf('profit-report', 365)],
])('the %s holds up no other request', async (name, path) => {
  const listOrders = () => user.get(`accounts/${accountId}/auto-service-orders`)
  const beside: number[] = []
  for (let run = 0; run < 5; run++) {
    let isReady = false
    // Asked for as browsers do, compressed: the test then doesn't parse the large reply, which would hold up the other requests too.
    const report = user.get(path(), undefined, { headers: { 'accept-encoding': 'gzip' } }).finally(() => (isReady = true))
    while (!isReady) beside.push(await timeMs(listOrders))
    expect(await report).toMatchObject({ status: 200 })
  }
  console.log(`Order list while the ${name} is being made: ${median(beside).toFixed(1)} ms (95 of 100 within ${slowest(beside).toFixed(1)} ms, at most 100)`)
  expect(slowest(beside)).toBeLessThan(100)
})
