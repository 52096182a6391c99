/*
 * Measures how long the plan of one week takes to load from an account with 100,000 planned
 * orders. The setup makes the account, its catalogue and its clients first, because the bulk
 * insert then picks vehicles and posts from them. The same request is timed for the current week
 * and for one far in the past, where many later orders lie beyond the range.
 */
import { sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import type { OrderPlanningEntry } from '../../records/orders'
import { db } from '../core/database'
import { makeAccount } from '../sample/builders/operator'
import { makeSampleCatalogue } from '../sample/catalogue'
import { makeSampleClients } from '../sample/clients'
import { measureRequest } from '../testing/measure'
import { signIn, useTestServer } from '../testing/testServer'

useTestServer()

const ORDERS = 100_000
/**
 * At 200 orders a week, 100,000 orders cover 500 weeks, so the week 260 weeks ago is well inside.
 */
const A_WEEK = 200

let accountId: string
let administrator: Awaited<ReturnType<typeof signIn>>

beforeAll(async () => {
  const account = await makeAccount(db)
  accountId = account.accountId
  administrator = await signIn(account.administratorId)
  await makeSampleCatalogue(db, accountId)
  await makeSampleClients(db, accountId)
  // Both arrays of `car` come from one aggregate query, so the same index gives a vehicle and its
  // owner. Order 99,800 starts now, order 100,000 a week from now and order 1 about 499 weeks ago.
  // Durations run from 30 to 300 minutes.
  await db.execute(sql`
    with car as (select array_agg("Id") ids, array_agg("ClientId") owners from "Vehicle" where "AccountId" = ${accountId}),
      post as (select array_agg("Id") ids from "ServicePost" where "AccountId" = ${accountId})
    insert into "WorkOrder" ("Id", "AccountId", "OrderNumber", "Status", "ClientId", "VehicleId", "AssignedPostId", "PlannedStartAt", "PlannedDurationMinutes")
    select gen_random_uuid(), ${accountId}, number, case when number % 20 = 0 then 5 else 7 end, owners[1 + number % cardinality(owners)],
      car.ids[1 + number % cardinality(owners)], post.ids[1 + number % cardinality(post.ids)],
      now() + (number - ${ORDERS - A_WEEK}::int) * interval '1 week' / ${A_WEEK}::int, 30 * (1 + number % 10)
    from car, post, generate_series(1, ${ORDERS}::int) number`)
  // Refreshes the table's statistics after the bulk insert, so that the query planner doesn't work
  // from outdated ones.
  await db.execute(sql`vacuum analyze "WorkOrder"`)
})

test.each([
  ['this week', 0],
  ['a week five years ago', 260],
])('the plan of %s', async (week, weeksAgo) => {
  const from = Date.now() - weeksAgo * 7 * 24 * 60 * 60 * 1000
  const range = new URLSearchParams({ from: new Date(from).toISOString(), to: new Date(from + 7 * 24 * 60 * 60 * 1000).toISOString() })
  const load = async () => (await administrator.get<OrderPlanningEntry[]>(`accounts/${accountId}/auto-service-orders/planning?${range}`)).content
  // Requires more than 180 entries, so that a nearly empty plan is not what gets timed.
  expect((await load()).length).toBeGreaterThan(A_WEEK * 0.9)
  await measureRequest(`Plan of ${week} among ${ORDERS} planned orders`, load, 10)
})
