import { sql } from 'drizzle-orm'
import { test } from 'vitest'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeAccount } from '../sample/builders/operator'
import { measureRequest } from '../testing/measure'
import { signIn, useTestServer } from '../testing/testServer'

useTestServer()

const SHOPS = 500
const ROWS = 200_000

test('the list of all shops, where one of them has done nearly everything', async () => {
  const operator = await signIn(await makeUser(db, null))
  for (let shop = 1; shop < SHOPS; shop++) await makeAccount(db)
  const { accountId, administratorId } = await makeAccount(db)
  await db.execute(sql`
    insert into "ActivityLogEntry" ("Id", "AccountId", "UserRole", "IsImpersonated", "Method", "Path", "StatusCode", "DurationMs")
    select gen_random_uuid(), ${accountId}, 'Employee', false, 'POST', '/api/positions', 400, 1 from generate_series(1, ${ROWS}::int)`)
  await db.execute(sql`
    insert into "UsageEvent" ("Id", "AccountId", "UserId", "EventType", "Path", "OccurredAt")
    select gen_random_uuid(), ${accountId}, ${administratorId}, 'click', '/orders', now() from generate_series(1, ${ROWS}::int)`)
  await db.execute(sql`
    insert into "WorkOrder" ("Id", "AccountId", "OrderNumber", "Status", "UpdatedAt")
    select gen_random_uuid(), ${accountId}, number, 7, now() from generate_series(1, ${ROWS}::int) number`)
  await db.execute(sql`vacuum analyze`)
  await measureRequest(`List of ${SHOPS} shops, one of them busy`, () => operator.get('accounts'), 80)
})
