import { sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import type { AuditLogEntry } from '../../records/settings'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { measureRequest } from '../testing/measure'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

const ENTRIES = 1_000_000

let operator: SignedIn

beforeAll(async () => {
  operator = await signIn(await makeUser(db, null))
  // The second factor was switched in the first days and never since.
  await db.execute(sql`
    insert into "AuditLogEntry" ("Id", "CreatedAt", "ActorEmail", "Action", "TargetUserEmail", "TargetAccountName", "Details", "IpAddress")
    select gen_random_uuid(), now() - (${ENTRIES}::int - number) * interval '3 minutes', 'operator@example.com', action,
      case when action like 'impersonation%' then 'klimova@example.com' end, case when action like 'impersonation%' then 'Гараж на Лесной' end,
      case when action like '%request' then 'PUT /api/accounts/' || gen_random_uuid() end, '203.0.113.27'
    from generate_series(1, ${ENTRIES}::int) number, lateral (select case
      when number < 400 and number % 2 = 0 then 'totp.enable' when number < 400 then 'totp.disable'
      when number % 50 = 0 then 'superadmin.login' when number % 50 = 1 then 'impersonation.start'
      when number % 10 < 3 then 'impersonation.request' else 'superadmin.request' end as action) as named`)
  await db.execute(sql`vacuum analyze "AuditLogEntry"`)
})

test.each(['', 'impersonation.*', 'superadmin.login', 'superadmin.request', 'totp.*'])('the first page of the filter "%s"', async (action) => {
  const load = () => operator.get<AuditLogEntry[]>(`audit-log?skip=0&take=100${action && `&action=${action}`}`)
  expect((await load()).content).toHaveLength(100)
  await measureRequest(`First page of ${ENTRIES} audit entries, "${action}"`, load, 150)
})
