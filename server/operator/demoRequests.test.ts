/*
 * Sends demo requests as a visitor who isn't signed in, then reads, marks and erases them as a
 * user made without an account. What goes in through send comes back through list, newest first.
 * The tests look at the top of that list or for an Id they made themselves, not at its length, so
 * rows from another test don't disturb them.
 */
import { sql } from 'drizzle-orm'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { DemoRequest } from '../../records/operator'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeDemoRequest } from '../sample/builders/operator'
import { attempts } from '../tables/core'
import { newId } from '../tables/ids'
import { ask, type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()
// The log says that the service has no bot to tell of a request.
vi.spyOn(console, 'warn').mockReturnValue()

let operator: SignedIn
beforeAll(async () => {
  operator = await signIn(await makeUser(db, null))
})
// The public route takes 10 requests in 10 minutes from one network, and these tests share one.
// Attempts left from an earlier test would use up part of the ten.
beforeEach(async () => {
  await db.delete(attempts)
})

const send = (fields: object) => ask('POST', 'leads/demo-request', fields)
const list = async () => (await operator.get<DemoRequest[]>('leads/demo-requests')).content

test('what a visitor has written arrives as he wrote it, under a number of its own', async () => {
  const task = 'Учёт заказов\n<img src=x onerror=alert(1)>'
  expect(await send({ Service: ' Гараж ', City: '', Name: '', Phone: '', Task: task, Bays: '4-8' })).toMatchObject({ status: 200, content: null })
  // A phone alone is enough to be accepted. 'сто' is none of the known choices, so it is stored as
  // null instead of refusing the visitor.
  await send({ Phone: '+7 900 555-01-02', Bays: 'сто' })
  const [latest, first] = await list()
  expect(first).toMatchObject({ Service: 'Гараж', City: null, Phone: null, Task: task, Bays: '4-8', ProcessedAt: null, IpMasked: '127.0.0.*', GeoLine: null })
  expect(latest).toMatchObject({ Bays: null, Number: first!.Number + 1 })
})

// The first case shows that a choice of Bays doesn't count as a word from the visitor. The other
// two are one letter over their limits, 5000 and 200.
test.each([
  [{ Service: ' ', Phone: '', Bays: '9+' }, 'Укажите корректный телефон'],
  [{ Task: 'я'.repeat(5001) }, 'Сообщение слишком длинное (максимум 5000 символов)'],
  [{ City: 'я'.repeat(201) }, 'Сообщение слишком длинное (максимум 200 символов)'],
])('a request like %o is refused', async (fields, text) => {
  expect(await send(fields)).toMatchObject({ status: 400, errors: [text] })
})

test('nobody floods the operator', async () => {
  // Twelve at once against a limit of ten leave exactly two refused, so simultaneous requests must
  // not slip past the count.
  const replies = await Promise.all(Array.from({ length: 12 }, () => send({ Name: 'Глеб' })))
  expect(replies.filter((reply) => reply.status === 429)).toHaveLength(2)
})

test('a request is processed once, becomes new again, and is erased', async () => {
  const requestId = await makeDemoRequest(db)
  const path = `leads/demo-requests/${requestId}`
  const process = async (value: string) => operator.post<DemoRequest>(`${path}/processed?value=${value}`, null)
  const first = await process('true')
  expect(first.content.ProcessedAt).toMatch(/Z$/)
  expect((await process('true')).content).toEqual(first.content)
  expect((await process('false')).content.ProcessedAt).toBeNull()
  // Just the words 'true' and 'false' are understood; guessing at '1' could undo a mark by
  // mistake.
  expect((await process('1')).status).toBe(400)

  expect((await operator.delete(path)).status).toBe(200)
  expect((await list()).map((request) => request.Id)).not.toContain(requestId)
  expect(await operator.delete(path)).toMatchObject({ status: 404, errors: [`Заявка ${requestId} не найдена`] })
  // A well-formed id without a row gets the same 404 as an erased request.
  expect((await operator.post(`leads/demo-requests/${newId()}/processed?value=true`)).status).toBe(404)
})

test('however much strangers write, the operator reads the latest of it', async () => {
  const before = await makeDemoRequest(db)
  // With 21,000 newer rows in between, the older request falls outside the 5000 that are listed.
  // Each text takes 10,000 bytes in UTF-8, so the whole table would come to about 210 MB.
  await db.execute(sql`insert into "DemoRequest" ("Id", "Task") select gen_random_uuid(), repeat('я', 5000) from generate_series(1, 21000)`)
  const latest = await makeDemoRequest(db)
  const shown = (await list()).map(({ Id }) => Id)
  expect(shown[0]).toBe(latest)
  expect(shown).not.toContain(before)
})
