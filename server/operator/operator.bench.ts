/*
 * Measures how long the operator's heaviest pages take on a large database: the activity log, one
 * shop's dashboard and the list of shops. The data is made once, mostly inside PostgreSQL with
 * generate_series, since sending a million rows from here would be slow. Values follow from the
 * row number by remainders, so the mix of methods, roles and statuses is the same in each run.
 * Every case then hands its request to measureRequest with a limit in milliseconds.
 */
import { sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import type { AccountUsageDashboard } from '../../records/operator'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeAccount } from '../sample/builders/operator'
import { measureRequest } from '../testing/measure'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

const SHOPS = 500
const ORDERS = 200_000
const ENTRIES = 1_000_000
const DAYS = 90

let operator: SignedIn
/** A busy shop: 30 000 changes and 100 000 usage events within the days of its dashboard. */
let accountId: string

// The shops must exist before the rows that refer to them. userOf is declared further down, which
// works because the hook runs after the whole module has been evaluated.
beforeAll(async () => {
  operator = await signIn(await makeUser(db, null))
  // Each turn overwrites accountId, so the shop made last becomes the busy one.
  for (let shop = 0; shop < SHOPS; shop++) ({ accountId } = await makeAccount(db))
  // False sorts before true, which puts the busy shop at the end of the array. Indexes 1 to 499
  // therefore reach the others.
  const shops = sql`(select array_agg("Id" order by "Id" = ${accountId}) as ids from "Account") shop`
  await db.execute(sql`
    insert into "WorkOrder" ("Id", "AccountId", "OrderNumber", "Status", "CreatedAt", "UpdatedAt")
    select gen_random_uuid(), ids[1 + number % ${SHOPS}::int], number, case when number % 40 = 0 then 6 else 7 end, now() - number * interval '3 minutes', now()
    from ${shops}, generate_series(1, ${ORDERS}::int) number`)
  // The remainder by 499 leaves out the busy shop, whose 30,000 entries come separately and lie
  // closer together in time.
  await addEntries(sql`ids[1 + number % ${SHOPS - 1}::int]`, ENTRIES - 30_000, 365)
  await addEntries(sql`${accountId}::uuid`, 30_000, DAYS - 1)
  await db.execute(sql`
    insert into "UsageEvent" ("Id", "AccountId", "UserId", "EventType", "Path", "Component", "OccurredAt", "CreatedAt")
    select gen_random_uuid(), ${accountId}, ${userOf}, (array['page_view', 'page_view', 'click', 'form_open', 'editor_open'])[1 + number % 5],
      '/accounts/{id}/section-' || number % 37, 'orders.button-' || number % 41, moment, moment
    from generate_series(1, 100000) number, lateral (select now() - number * interval '${sql.raw(String(DAYS - 1))} days' / 100000 as moment) made`)
  // Gives the planner fresh statistics after the bulk inserts; with stale ones it could choose
  // plans that say little about a database in use. VACUUM can't run inside a transaction.
  await db.execute(sql`vacuum analyze`)

  async function addEntries(account: ReturnType<typeof sql>, count: number, days: number) {
    // Entries are spread evenly back from now: of 970,000 over 365 days, number 485,000 lies 182.5
    // days ago. The product of number and days is a 32-bit integer, at most 354,050,000 here, so
    // far larger counts would overflow it.
    await db.execute(sql`
      insert into "ActivityLogEntry" ("Id", "AccountId", "UserId", "UserName", "UserEmail", "UserRole", "IsImpersonated", "Method", "Path", "Route",
        "StatusCode", "DurationMs", "IpMasked", "UserAgent", "CreatedAt")
      select gen_random_uuid(), ${account}, ${userOf}, 'Сергей Дорохов', 'user-' || number % 2000 || '@example.com',
        case when number % 50 = 0 then 'SuperAdmin' when number % 4 = 0 then 'AccountAdmin' else 'Employee' end, number % 90 = 0,
        (array['POST', 'PUT', 'PUT', 'PUT', 'DELETE'])[1 + number % 5],
        '/api/accounts/' || ids[1] || '/auto-service-orders/' || gen_random_uuid() || '/part-' || number % 23, 'api/accounts/{accountId}/auto-service-orders/{orderId}/part-' || number % 23,
        case when number % 500 = 0 then 500 when number % 30 = 0 then 400 else 200 end, number % 400, '203.0.113.*',
        'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Safari/537.36', now() - number * ${days}::int * interval '1 day' / ${count}::int
      from ${shops}, generate_series(1, ${count}::int) number`)
  }
})

/** Twelve people in every shop. */
const userOf = sql`('00000000-0000-7000-8000-' || lpad((number % 12)::text, 12, '0'))::uuid`

// The last value is the limit in milliseconds. Failed deletions match none of the made rows:
// DELETE falls on numbers with remainder 4 by five, status 500 on multiples of 500. Such a filter
// shows the cost of looking for what isn't there.
test.each([
  ['all of it', '', 150],
  ['one shop', 'AccountId=', 150],
  ['deletions', 'Method=DELETE', 150],
  ['changes', 'Method=PUT', 150],
  ['employees', 'Role=Employee', 150],
  ["the operator's own", 'Role=SuperAdmin', 150],
  ['successes', 'StatusGroup=2xx', 150],
  ['refusals', 'StatusGroup=4xx', 150],
  ['failures', 'StatusGroup=5xx', 150],
  ['a quarter', `DateFrom=${new Date(Date.now() - DAYS * 86_400_000).toISOString().slice(0, 10)}`, 150],
  ['failed deletions', 'Method=DELETE&StatusGroup=5xx', 150],
  ['oldest first', 'SortDir=asc', 150],
  ['by user', 'SortBy=UserEmail', 800],
  ['by method', 'SortBy=Method', 800],
  ['by path', 'SortBy=Path', 800],
  ['by status', 'SortBy=StatusCode', 800],
  ['by duration', 'SortBy=DurationMs', 800],
  ['a search for what most paths hold', 'Search=orders', 800],
  ['a search for one user', 'Search=user-17@', 800],
  ['a search for nothing', 'Search=nobody', 800],
])('the first page of a long activity log: %s', async (title, query, mostMs) => {
  // The table of cases is built before beforeAll has made the shops, so a query ending in "=" gets
  // the account's id only now.
  await measureRequest(`Activity log, ${title}`, () => operator.get(`activity-log?${query}${query.endsWith('=') ? accountId : ''}`), mostMs)
})

test("a busy shop's dashboard", async () => {
  // Both ends count, so going back 89 days gives 90 dates, in UTC.
  const [from, to] = [DAYS - 1, 0].map((days) => new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10))
  const show = () => operator.get<AccountUsageDashboard>(`superadmin/accounts/${accountId}/dashboard?from=${from}&to=${to}`)
  // Makes sure that the measured page really has the events to add up. A day holds about 1,124 of
  // them, so the bound forgives a little less than two days lost at the edges.
  expect((await show()).content.Kpi.TotalEvents).toBeGreaterThan(98_000)
  await measureRequest(`Dashboard of ${DAYS} days`, show, 300)
})

test('the list of all shops', async () => {
  await measureRequest(`List of ${SHOPS} shops`, () => operator.get('accounts'), 80)
})
