import { asc } from 'drizzle-orm'
import Type from 'typebox'
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { account, anybody, operator, user } from '../core/access'
import { findCaller } from '../core/caller'
import { db } from '../core/database'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import { post, put } from '../core/requests'
import { settings } from '../core/settings'
import { makeUser } from '../sample/builders/admin'
import { makeAccount } from '../sample/builders/operator'
import { attempts } from '../tables/core'
import { activityLogEntries } from '../tables/operator'
import { auditLogEntries } from '../tables/settings'
import { ask, type SignedIn, signIn, useTestServer } from '../testing/testServer'

const done = () => {}

useTestServer([
  put('accounts/:accountId/orders/:orderId', account, done),
  post('refused', user, () => {
    throw new Refusal(409, 'Нельзя')
  }),
  post('for-operators', operator, done),
  post<object>('reads-body', user, ({ body }) => readBody(Type.Object({}), body)),
  post('reads-nothing', user, done, { unlogged: true }),
  post('sign-in', anybody, async ({ actor, query }) => {
    actor.caller = await findCaller(query.token)
    actor.auditAction = 'superadmin.login'
  }),
  post('work-as', operator, ({ actor }) => {
    actor.auditAction = 'impersonation.start'
    actor.target = { email: 'employee@example.com', accountId, accountName: 'Гараж' }
  }),
])

let accountId: string
let employee: SignedIn
let superAdmin: SignedIn
let asEmployee: SignedIn

beforeAll(async () => {
  accountId = (await makeAccount(db, { name: 'Гараж' })).accountId
  employee = await signIn(await makeUser(db, accountId, { Email: 'employee@example.com', FirstName: 'Иван', LastName: '' }))
  const operatorId = await makeUser(db, null, { Email: 'operator@example.com' })
  superAdmin = await signIn(operatorId)
  asEmployee = await signIn(operatorId, { as: employee.userId })
})

beforeEach(async () => {
  await db.delete(attempts)
  await db.delete(activityLogEntries)
  await db.delete(auditLogEntries)
})

const order = () => `accounts/${accountId}/orders/7?comment=secret`
const orderRoute = 'api/accounts/{accountId}/orders/{orderId}'
const nobody = { UserEmail: null, UserName: null, UserRole: null, isOfAccount: false }
const byEmployee = { UserEmail: 'employee@example.com', UserName: 'Иван', UserRole: 'Employee', isOfAccount: true }
const byOperator = { UserEmail: 'operator@example.com', UserName: 'Сергей Дорохов', UserRole: 'SuperAdmin', isOfAccount: false }

interface LoggedRequest {
  title: string
  send: () => Promise<unknown>
  activity?: object
  audit?: object
}

describe('the logs', () => {
  test.each<LoggedRequest>([
    { title: "a user's change", send: () => employee.put(order()), activity: { ...byEmployee, Route: orderRoute, StatusCode: 200 } },
    { title: 'a refusal', send: () => employee.post('refused'), activity: { ...byEmployee, StatusCode: 409 } },
    { title: 'a missing right', send: () => employee.post('for-operators'), activity: { ...byEmployee, StatusCode: 403 } },
    { title: 'nobody in an account', send: () => ask('PUT', order()), activity: { ...nobody, isOfAccount: true, StatusCode: 401 } },
    { title: 'an unknown path', send: () => ask('POST', 'nowhere?a=b'), activity: { ...nobody, Path: '/api/nowhere', Route: null, StatusCode: 404 } },
    { title: 'an unreadable body', send: () => employee.post('reads-body', undefined, { payload: '{' }), activity: { ...byEmployee, StatusCode: 400 } },
    { title: 'a sign-in', send: () => ask('POST', `sign-in?token=${employee.token}`), activity: { ...byEmployee, StatusCode: 200 } },
    { title: 'what changes nothing', send: () => superAdmin.post('reads-nothing') },
    {
      title: "the operator's change",
      send: () => superAdmin.put(order()),
      activity: { ...byOperator, isOfAccount: true },
      audit: { Action: 'superadmin.request', Details: expect.stringMatching(/^PUT \/api\/accounts\/[\w-]+\/orders\/7$/), TargetUserEmail: null },
    },
    { title: 'what the operator was refused', send: () => superAdmin.post('refused'), activity: { ...byOperator, StatusCode: 409 } },
    {
      title: "the operator's sign-in",
      send: () => ask('POST', `sign-in?token=${superAdmin.token}`),
      activity: byOperator,
      audit: { Action: 'superadmin.login', Details: null, IpAddress: '127.0.0.1' },
    },
    {
      title: 'the operator who starts to work as a user',
      send: () => superAdmin.post('work-as'),
      activity: { ...byOperator, isOfAccount: true, IsImpersonated: false },
      audit: { Action: 'impersonation.start', TargetUserEmail: 'employee@example.com', TargetAccountName: 'Гараж', Details: null },
    },
    {
      title: 'the operator working as a user',
      send: () => asEmployee.put(order()),
      activity: { ...byEmployee, IsImpersonated: true },
      audit: { Action: 'impersonation.request', TargetUserEmail: 'employee@example.com', TargetAccountName: 'Гараж' },
    },
  ])('tell of $title', async ({ send, activity, audit }) => {
    await send()
    // The reply doesn't wait for the activity log; a later request shows that nothing more comes.
    await ask('POST', 'last')
    await vi.waitFor(async () => {
      const entries = await readActivity()
      expect(entries.filter(({ Path }) => Path === '/api/last')).toHaveLength(1)
      expect(entries.filter(({ Path }) => Path !== '/api/last')).toEqual(activity ? [expect.objectContaining(activity)] : [])
    })
    const audited = await db.select().from(auditLogEntries)
    expect(audited).toEqual(audit ? [expect.objectContaining({ ActorEmail: 'operator@example.com', ...audit })] : [])
  })
})

test('nobody fills the disk with entries: without a sign-in an address leaves only some, and none is long', async () => {
  settings.authRequestLimit = 3
  for (let sent = 0; sent < 5; sent++) {
    await ask('POST', 'x'.repeat(2000))
    await employee.post('refused')
  }
  await vi.waitFor(async () => expect((await readActivity()).filter(({ UserEmail }) => UserEmail)).toHaveLength(5))
  const ofGuests = (await readActivity()).filter(({ UserEmail }) => !UserEmail)
  expect(ofGuests.map(({ Path }) => Path.length)).toEqual([512, 512, 512])
  settings.authRequestLimit = 0
})

async function readActivity() {
  const rows = await db.select().from(activityLogEntries).orderBy(asc(activityLogEntries.Id))
  return rows.map((row) => ({ ...row, isOfAccount: row.AccountId === accountId }))
}
