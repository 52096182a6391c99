/*
 * Calls the guarded routes as the administrator of one account, with a record in the path that
 * belongs to somebody else, and expects a refusal without content. The cases come from the route
 * list itself, so a new route is tested as soon as it is listed. For each parameter of a path, a
 * table of builders makes a fresh record for whichever account is passed in. A second test names
 * the other account in the query, for routes whose path has no account.
 */
import { beforeAll, describe, expect, test } from 'vitest'
import { anybody, operator } from './core/access'
import { db } from './core/database'
import type { Route } from './core/requests'
import { routes } from './routes'
import { makePosition, makeRole, makeUser } from './sample/builders/admin'
import { makeBookingRequest, makeBundle, makePost, makeService } from './sample/builders/catalogues'
import { makeClient, makeRecommendation, makeVehicle } from './sample/builders/clients'
import { makeDevTask, makeDevTaskComment } from './sample/builders/devTasks'
import { makeCashOperation, makeCashShift, makeMaster, makeSalaryExclusion, makeSalaryPayment, makeWarehousePart } from './sample/builders/finance'
import { makeAccount } from './sample/builders/operator'
import { makeDefect, makeDeposit, makeOrder, makePhoto } from './sample/builders/orders'
import { makeSupportAttachment, makeSupportMessage } from './sample/builders/support'
import { openThread } from './support/threads'
import { formPayload } from './testing/formPayload'
import { type SignedIn, signIn, useTestServer } from './testing/testServer'

useTestServer()

type Account = Awaited<ReturnType<typeof makeAccount>>

/** For every parameter of a path a record of the given account. */
const records: Record<string, (account: Account) => Promise<string> | string> = {
  // The account is its own record, so nothing has to be made.
  accountId: (account) => account.accountId,
  userId: (account) => makeUser(db, account.accountId),
  roleId: (account) => makeRole(db, account.accountId),
  positionId: (account) => makePosition(db, account.accountId),
  serviceId: (account) => makeService(db, account.accountId),
  bundleId: (account) => makeBundle(db, account.accountId),
  orderId: (account) => makeOrder(db, account.accountId),
  depositId: async (account) => makeDeposit(db, await makeOrder(db, account.accountId)),
  defectId: async (account) => makeDefect(db, await makeOrder(db, account.accountId)),
  photoId: async (account) => makePhoto(db, await makeOrder(db, account.accountId)),
  postId: (account) => makePost(db, account.accountId),
  masterId: (account) => makeMaster(db, account.accountId),
  paymentId: async (account) => makeSalaryPayment(db, await makeMaster(db, account.accountId)),
  exclusionId: async (account) => makeSalaryExclusion(db, account.accountId, await makeOrder(db, account.accountId)),
  requestId: (account) => makeBookingRequest(db, account.accountId),
  shiftId: (account) => makeCashShift(db, account.accountId, { ClosedAt: new Date().toISOString() }),
  transactionId: async ({ accountId }) => makeCashOperation(db, accountId, await makeCashShift(db, accountId, { ClosedAt: new Date().toISOString() })),
  partId: (account) => makeWarehousePart(db, account.accountId),
  // Signing in is what creates a session, so the owner is signed in here and the id of that
  // session is used.
  sessionId: async (account) => (await signIn(account.administratorId)).session,
  // The task hangs on administratorId as well as on the account. That lets a test pass a
  // colleague's id there and get a task of the same account but of another user.
  taskId: ({ accountId, administratorId }) => makeDevTask(db, accountId, { UserId: administratorId }),
  commentId: async ({ accountId, administratorId }) => makeDevTaskComment(db, await makeDevTask(db, accountId, { UserId: administratorId })),
  clientId: (account) => makeClient(db, account.accountId),
  vehicleId: async (account) => makeVehicle(db, await makeClient(db, account.accountId)),
  recommendationId: async (account) => makeRecommendation(db, await makeVehicle(db, await makeClient(db, account.accountId))),
  threadId: (account) => openThread(db, account.administratorId),
  attachmentId: async (account) => makeSupportAttachment(db, await makeSupportMessage(db, account.administratorId)),
}
/** What belongs to one user alone: his colleagues don't get it either. */
const personalRecords = ['sessionId', 'taskId', 'commentId', 'threadId', 'attachmentId']
/** Parameters that name no record, each with a value. */
const plainValues: Record<string, string> = { module: '105', makeId: 'none', supplierCode: 'rossko', type: '0' }

describe('a user reaches nothing of another account, nor what is a colleague’s own', () => {
  let own: Account
  let other: Account
  let administrator: SignedIn
  let colleagueId: string

  // Both accounts are made once and shared by the tests. They don't exist yet while the list of
  // cases is built, so only the bodies of the tests may use them.
  beforeAll(async () => {
    own = await makeAccount(db)
    other = await makeAccount(db)
    administrator = await signIn(own.administratorId)
    colleagueId = await makeUser(db, own.accountId)
  })

  // What stands under public/ is for the visitors of every shop's website.
  const guarded = routes.filter((route) => route.access !== anybody && route.access !== operator && !route.path.startsWith('public/'))
  // One case per parameter, not per route: a path with :accountId and :orderId is tried once with
  // a foreign account and once with a foreign order. A path without such parameters gives no case.
  const cases = guarded.flatMap((route) => parametersOf(route).map((parameter) => ({ route, parameter, title: `${route.method} ${route.path}: ${parameter}` })))

  test.each(cases)('$title', async ({ route, parameter }) => {
    // For a personal record there is a second owner: the own account, but with the colleague in
    // the administrator's place. So "taskId" is tried with a task of the other account and then
    // with a colleague's task, while "orderId" is tried only with the other account.
    const owners = [other, ...(personalRecords.includes(parameter) ? [{ ...own, administratorId: colleagueId }] : [])]
    for (const owner of owners) {
      const reply = await send(route, await writePath(route, parameter, owner))
      // Either status will do, but not a complaint about the input: the body sent is empty, so a
      // route has to refuse the record before it objects to missing fields. The errors of the
      // reply are shown if this fails.
      expect([403, 404], reply.errors.join()).toContain(reply.status)
      expect(reply.content).toBeNull()
    }
  })

  test('nor by naming the account in the query', async () => {
    for (const route of guarded.filter((each) => each.access.isOfAccount && !each.path.includes(':accountId'))) {
      // No foreign parameter is named, so the path holds own records throughout and only the query
      // points to the other account.
      const reply = await send(route, `${await writePath(route)}?accountId=${other.accountId}`)
      expect(reply, `${route.method} ${route.path}`).toMatchObject({ status: 403, errors: ['Нет доступа к этому аккаунту'] })
    }
  })

  /** The route's path with own records, but for one that belongs to somebody else. */
  async function writePath(route: Route, foreign?: string, owner = other) {
    let path = route.path
    for (const name of parametersOf(route)) {
      const record = records[name]
      // A parameter that is in neither table stops the test here, so whoever adds one to a route
      // has to say what it names.
      if (!record) throw new Error(`Say which record ${name} names`)
      // Records are made separately for each parameter. With a foreign :orderId, the :accountId
      // beside it stays the own one, which shows whether the route checks that the two belong
      // together.
      path = path.replace(`:${name}`, await record(name === foreign ? owner : own))
    }
    // What is left are the parameters that parametersOf skips, and it skips just those with an
    // entry in plainValues, so a value is found for each.
    return path.replace(/:(\w+)/g, (_mark, name: string) => plainValues[name]!)
  }

  async function send(route: Route, path: string) {
    // Routes that take a file get a tiny one in a form.
    const form = route.formFileBytes ? await formPayload({ file: new File(['-'], 'photo.jpg') }) : undefined
    return administrator.send(route.method)(path, route.method === 'GET' ? undefined : {}, form)
  }
})

/**
 * Names without the colon, in the order of the path, less those that stand for no record.
 */
const parametersOf = (route: Route) => [...route.path.matchAll(/:(\w+)/g)].map(([, name]) => name!).filter((name) => !(name in plainValues))
