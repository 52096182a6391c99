import { beforeAll, expect, test } from 'vitest'
import type { ActivityLogEntry } from '../../records/operator'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeAccount, makeLogEntry } from '../sample/builders/operator'
import { newId } from '../tables/ids'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

let operator: SignedIn
let accountId: string

beforeAll(async () => {
  operator = await signIn(await makeUser(db, null))
  accountId = (await makeAccount(db, { name: 'Гараж' })).accountId
  const entries = [
    { UserAgent: 'first', CreatedAt: '2026-03-03T20:59:59.000Z' },
    { UserAgent: 'second', CreatedAt: '2026-03-03T21:00:00.000Z', UserEmail: 'Klimova@example.com', UserRole: 'AccountAdmin', Method: 'PUT' },
    { UserAgent: 'third', CreatedAt: '2026-03-04T21:00:00.000Z', StatusCode: 404, Path: '/api/100%_ready', Route: null, DurationMs: 7 },
  ] as const
  for (const entry of entries) await makeLogEntry(db, accountId, entry)
  await makeLogEntry(db, null, { UserAgent: 'guest', CreatedAt: '2026-03-05T00:00:00.000Z', UserId: null, UserName: null, UserEmail: null, UserRole: null, StatusCode: 500 })
})

const ask = (query: string, timeZone = 'Europe/Moscow') => operator.get<ActivityLogEntry[]>(`activity-log?${query}`, undefined, { headers: { 'time-zone': timeZone } })

test.each<[query: string, found: string, timeZone?: string]>([
  ['', 'guest third second first'],
  ['Search=%20KLIMOVA%20', 'second'],
  ['Search=100%25_', 'third'],
  ['Search=auto_service', ''],
  ['Method=PUT', 'second'],
  ['Role=Employee', 'third first'],
  ['StatusGroup=4xx', 'third'],
  ['StatusGroup=many', 'guest third second first'],
  // The days of whoever asks, not those of UTC.
  ['DateFrom=2026-03-04&DateTo=2026-03-04', 'second'],
  ['DateFrom=2026-03-04&DateTo=2026-03-04', 'second first', 'Asia/Vladivostok'],
  ['AccountId=17', ''],
  ['SortBy=DurationMs&SortDir=asc', 'third guest second first'],
  ['SortBy=DurationMs', 'guest second first third'],
  ['SortBy=UserEmail', 'second third first guest'],
  ['SortBy=CreatedAt&SortDir=asc&PageSize=2&Page=2', 'third guest'],
])('the log with "%s" shows: %s', async (query, found, timeZone) => {
  const { content, total } = await ask(query, timeZone)
  expect(content.map((entry) => entry.UserAgent).join(' ')).toBe(found)
  if (!query.includes('Page')) expect(total).toBe(content.length)
})

test('an entry names its shop, and pages go on to the end', async () => {
  expect((await ask(`AccountId=${accountId}&PageSize=1`)).content).toMatchObject([{ AccountName: 'Гараж', Geo: null, Route: null }])
  expect(await ask('PageSize=3&Page=9')).toMatchObject({ content: [], total: 4 })
  expect((await ask(`AccountId=${newId()}`)).total).toBe(0)
})
