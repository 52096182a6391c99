import { sql } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { ask, useTestServer } from '../testing/testServer'
import { anybody } from './access'
import { limited } from './attempts'
import { db } from './database'
import { Refusal } from './Refusal'
import { post } from './requests'

useTestServer([
  post('guess', limited(anybody, { kind: 'guess', attempts: 3, minutes: 5 }, ({ network }) => network), () => {
    throw new Refusal(400, 'Неверно')
  }),
])

const send = async () => (await ask('POST', 'guess')).status

test('requests are let through up to the limit, also when they come at once and are refused', async () => {
  const statuses = await Promise.all(Array.from({ length: 8 }, send))
  expect(statuses.toSorted()).toEqual([400, 400, 400, 429, 429, 429, 429, 429])
  await db.execute(sql`update "Attempt" set "CreatedAt" = now() - interval '5 minutes' where "Id" = (select min("Id"::text)::uuid from "Attempt")`)
  expect(await Promise.all([send(), send()])).toEqual(expect.arrayContaining([400, 429]))
})

test('attempts of a clock that ran ahead close nothing once it is set right', async () => {
  await db.execute(sql`update "Attempt" set "CreatedAt" = now() + interval '3 hours'`)
  expect(await send()).toBe(400)
})
