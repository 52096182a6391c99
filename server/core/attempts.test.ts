import { eq, sql } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { makeAccount } from '../sample/builders/operator'
import { userSessions } from '../tables/identity'
import { ask, signIn, useTestServer } from '../testing/testServer'
import { anybody } from './access'
import { limited, limitedUser } from './attempts'
import { db } from './database'
import { Refusal } from './Refusal'
import { post } from './requests'

useTestServer([
  post('guess', limited(anybody, { kind: 'guess', attempts: 3, minutes: 5 }, ({ network }) => network), () => {
    throw new Refusal(400, 'Неверно')
  }),
  post('message', limitedUser({ kind: 'message', attempts: 3, minutes: 5 }), () => {}),
])

const send = async () => (await ask('POST', 'guess')).status

test('requests are let through up to the limit, also when they come at once and are refused', async () => {
  const statuses = await Promise.all(Array.from({ length: 8 }, send))
  expect(statuses.toSorted()).toEqual([400, 400, 400, 429, 429, 429, 429, 429])
  await db.execute(sql`update "Attempt" set "CreatedAt" = now() - interval '5 minutes' where "Id" = (select min("Id"::text)::uuid from "Attempt")`)
  expect(await Promise.all([send(), send()])).toEqual(expect.arrayContaining([400, 429]))
})

test('a token that was signed out uses up no limit of its user', async () => {
  const { administratorId } = await makeAccount(db)
  const [lost, own] = [await signIn(administratorId), await signIn(administratorId)]
  await db.delete(userSessions).where(eq(userSessions.Id, lost.session))
  for (let message = 0; message < 4; message++) expect((await lost.post('message')).status).toBe(401)
  expect((await own.post('message')).status).toBe(200)
})

test('attempts of a clock that ran ahead close nothing once it is set right', async () => {
  await db.execute(sql`update "Attempt" set "CreatedAt" = now() + interval '3 hours'`)
  expect(await send()).toBe(400)
})
