import { beforeAll, describe, expect, test } from 'vitest'
import { db } from './core/database'
import { anybody, operator } from './core/access'
import { routes } from './routes'
import { makeAccount, makeBundle, makeClient, makeDefect, makeDeposit, makeOrder, makePhoto, makePost, makeRecommendation, makeService, makeUser, makeVehicle } from './sample/builders'
import { formPayload } from './testing/formPayload'
import { signIn, useTestServer } from './testing/testServer'

useTestServer()

type Account = Awaited<ReturnType<typeof makeAccount>>

/** For every parameter of a path a record of the given account. */
const records: Record<string, (account: Account) => Promise<string> | string> = {
  accountId: (account) => account.accountId,
  userId: (account) => makeUser(db, account.accountId),
  serviceId: (account) => makeService(db, account.accountId),
  bundleId: (account) => makeBundle(db, account.accountId),
  orderId: (account) => makeOrder(db, account.accountId),
  depositId: async (account) => makeDeposit(db, await makeOrder(db, account.accountId)),
  defectId: async (account) => makeDefect(db, await makeOrder(db, account.accountId)),
  photoId: async (account) => makePhoto(db, await makeOrder(db, account.accountId)),
  postId: (account) => makePost(db, account.accountId),
  sessionId: async (account) => (await signIn(account.administratorId)).session,
  clientId: (account) => makeClient(db, account.accountId),
  vehicleId: async (account) => makeVehicle(db, await makeClient(db, account.accountId)),
  recommendationId: async (account) => makeRecommendation(db, await makeVehicle(db, await makeClient(db, account.accountId))),
}
/** Parameters that name no record, each with a value. */
const plainValues: Record<string, string> = { module: '105', makeId: 'none', supplierCode: 'rossko' }

describe('a user reaches nothing of another account', () => {
  let own: Account
  let other: Account
  let administrator: Awaited<ReturnType<typeof signIn>>

  beforeAll(async () => {
    own = await makeAccount(db)
    other = await makeAccount(db)
    administrator = await signIn(own.administratorId)
  })

  const guarded = routes.filter((route) => route.access !== anybody && route.access !== operator)
  const cases = guarded.flatMap((route) =>
    [...route.path.matchAll(/:(\w+)/g)]
      .map(([, parameter]) => ({ route, parameter: parameter!, title: `${route.method} ${route.path}: ${parameter}` }))
      .filter(({ parameter }) => !(parameter in plainValues)),
  )

  test.each(cases)('$title', async ({ route, parameter }) => {
    let path = route.path
    for (const [mark, name] of route.path.matchAll(/:(\w+)/g)) {
      const record = records[name!]
      if (!record && !plainValues[name!]) throw new Error(`Say which record ${name} names`)
      path = path.replace(mark, plainValues[name!] ?? (await record!(name === parameter ? other : own)))
    }
    const send = { GET: administrator.get, POST: administrator.post, PUT: administrator.put, DELETE: administrator.delete }[route.method]
    const form = route.formFileBytes ? await formPayload({ file: new File(['-'], 'photo.jpg') }) : undefined
    const reply = await send(path, route.method === 'GET' ? undefined : {}, form)
    expect([403, 404], reply.errors.join()).toContain(reply.status)
    expect(reply.content).toBeNull()
  })

  test('nor by naming the account in the query', async () => {
    for (const route of guarded.filter((each) => each.access.isOfAccount && !each.path.includes(':'))) {
      const reply = await administrator.get(`${route.path}?accountId=${other.accountId}`)
      expect(reply.status, route.path).toBe(403)
    }
  })
})
