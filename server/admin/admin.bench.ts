import { sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { db } from '../core/database'
import { measureRequest } from '../testing/measure'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

const COUNT = 500

let administrator: SignedIn

/** One large shop among many others; each position stands below one of the first hundred. */
beforeAll(async () => {
  let accountId: string
  for (let shop = 0; shop < 20; shop++) {
    ({ accountId, administrator } = await openShop())
    await db.execute(sql`
      insert into "User" ("Id", "AccountId", "Role", "Email", "FirstName", "LastName", "PasswordHash")
      select gen_random_uuid(), ${accountId}, 'Employee', gen_random_uuid() || '@example.com', 'Сергей', 'Дорохов ' || number, repeat('-', 70)
      from generate_series(2, ${COUNT}::int) number`)
    await db.execute(sql`
      with made as (select array_agg(gen_random_uuid()) ids from generate_series(1, ${COUNT}::int))
      insert into "Position" ("Id", "AccountId", "Name", "ParentId")
      select ids[number], ${accountId}, 'Механик ' || number, case when number > 1 then ids[1 + number % least(number - 1, 100)] end
      from made, generate_series(1, ${COUNT}::int) number`)
    await db.execute(sql`
      insert into "UserPosition" ("UserId", "PositionId", "IsHead")
      select holder."Id", held."Id", false
      from (select *, row_number() over () at from "User" where "AccountId" = ${accountId}) holder
      join (select *, row_number() over () at from "Position" where "AccountId" = ${accountId}) held using (at)`)
  }
  await db.execute(sql`vacuum analyze`)
})

test.each(['users', 'positions'])(`the %s of a shop with ${COUNT}`, async (path) => {
  const list = () => administrator.get(path)
  expect(JSON.stringify((await list()).content).match(/"CreatedAt"|"Children"/g)).toHaveLength(COUNT)
  await measureRequest(`The ${path} of a shop with ${COUNT}`, list, 10)
})
