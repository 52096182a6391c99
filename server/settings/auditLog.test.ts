import { beforeAll, expect, test } from 'vitest'
import type { AuditAction, AuditLogEntry } from '../../records/settings'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { auditLogEntries } from '../tables/settings'
import { openShop } from '../testing/openShop'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

let operator: SignedIn

/** The oldest first. */
const actions: AuditAction[] = ['totp.enable', 'superadmin.request', 'impersonation.start', 'impersonation.request', 'superadmin.login', 'totp.disable']

beforeAll(async () => {
  operator = await signIn(await makeUser(db, null))
  await db.insert(auditLogEntries).values(actions.map((Action, day) => ({ Action, CreatedAt: `2026-03-0${day + 1}T10:00:00.000Z` })))
})

test.each([
  ['', actions.toReversed()],
  ['action=superadmin.login', ['superadmin.login']],
  ['action=totp.*', ['totp.disable', 'totp.enable']],
  ['action=impersonation.*', ['impersonation.request', 'impersonation.start']],
  ['action=superadmin', []],
  ['action=%25', []],
])('the log shows for "%s" the newest first', async (query, expected) => {
  const { content, total } = await operator.get<AuditLogEntry[]>(`audit-log?${query}`)
  expect(content.map((entry) => entry.Action)).toEqual(expected)
  expect(total).toBe(expected.length)
})

test('a page of the log tells how many entries there are in all', async () => {
  const { content, total } = await operator.get<AuditLogEntry[]>('audit-log?skip=4&take=1')
  expect([content.map((entry) => entry.Action), total]).toEqual([['superadmin.request'], 6])
})

test("a shop's administrator doesn't read it", async () => {
  const { administrator } = await openShop()
  expect(await administrator.get('audit-log')).toMatchObject({ status: 403 })
})
