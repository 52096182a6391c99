import { sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import type { SupportThread } from '../../records/support'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeAccount } from '../sample/builders/operator'
import { measureRequest } from '../testing/measure'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

const CHATS = 5000
const MESSAGES = 500_000

let operator: SignedIn

beforeAll(async () => {
  operator = await signIn(await makeUser(db, null))
  const { accountId } = await makeAccount(db)
  await db.execute(sql`
    insert into "User" ("Id", "AccountId", "Role", "Email", "FirstName", "LastName", "PasswordHash")
    select gen_random_uuid(), ${accountId}, 'Employee', 'user' || number || '@example.com', 'Сергей', 'Дорохов', '-' from generate_series(1, ${CHATS}::int) number`)
  await db.execute(sql`insert into "SupportThread" ("Id", "UserId") select gen_random_uuid(), "Id" from "User" where "AccountId" = ${accountId} and "Role" = 'Employee'`)
  // The chats grow side by side, and in every tenth the last question waits for an answer.
  await db.execute(sql`
    with chat as (select "Id", "UserId", row_number() over (order by "Id") as place from "SupportThread")
    insert into "SupportMessage" ("Id", "ThreadId", "AuthorId", "AuthorName", "AuthorIsAdmin", "Body", "CreatedAt", "ReadByRecipientAt")
    select gen_random_uuid(), chat."Id", chat."UserId", 'Сергей Дорохов', number % 2 = 1, repeat('После обновления не печатается акт приёмки. ', 1 + number % 7),
      now() - (${MESSAGES}::int - number) * interval '2 minutes', case when number <= ${MESSAGES - CHATS}::int or number % 20 <> 0 then now() end
    from generate_series(1, ${MESSAGES}::int) number join chat on chat.place = 1 + number / 2 % ${CHATS}::int`)
  await db.execute(sql`vacuum analyze "SupportMessage", "SupportThread", "User"`)
})

test('the inbox', async () => {
  const load = () => operator.get<SupportThread[]>('support/threads')
  expect((await load()).content).toHaveLength(CHATS)
  await measureRequest(`Inbox of ${CHATS} chats with ${MESSAGES} messages`, load, 150)
})

test('the number of unread messages', async () => {
  const count = () => operator.get<number>('support/unread-count')
  expect((await count()).content).toBeGreaterThan(0)
  await measureRequest('Unread messages of all chats', count, 20)
})
