import { asc, eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeAccount } from '../sample/builders/operator'
import { pushDevices, usageEvents } from '../tables/identity'
import { signIn, useTestServer } from '../testing/testServer'

useTestServer()

const HOUR_MS = 3_600_000
const event = (fields: object = {}) => ({ EventType: 'click', Path: '/orders', OccurredAt: new Date().toISOString(), ...fields })

test('of usage events only the fit ones are kept, with what is fit of them', async () => {
  const { accountId, administratorId } = await makeAccount(db)
  const { post } = await signIn(administratorId)
  const anHourAgo = new Date(Date.now() - HOUR_MS).toISOString()
  const Events = [
    event({ Path: '/good', Component: 'orders.print.work-order', Label: 'Печать', OccurredAt: anHourAgo, AccountId: 'foreign' }),
    event({ EventType: 'scroll' }),
    event({ Path: ' ' }),
    event({ Path: '/component', Component: 'Orders Print' }),
    event({ Path: '/long', Label: 'ё'.repeat(300) }),
    ...['/late', '/early', '/unreadable'].map((Path, i) => event({ Path, OccurredAt: [new Date(Date.now() - 25 * HOUR_MS), new Date(Date.now() + HOUR_MS), 'вчера'][i] })),
    ...Array.from({ length: 100 }, () => event({ Path: '/many' })),
  ]
  expect(await post('usage-events/batch', { Events })).toMatchObject({ status: 200, content: null })

  const kept = await db.select().from(usageEvents).where(eq(usageEvents.AccountId, accountId)).orderBy(asc(usageEvents.Id))
  expect(kept).toHaveLength(98)
  expect(kept[0]).toMatchObject({ UserId: administratorId, Path: '/good', Component: 'orders.print.work-order', Label: 'Печать', OccurredAt: anHourAgo })
  expect(kept[1]).toMatchObject({ Path: '/component', Component: null })
  expect(kept[2]!.Label).toHaveLength(200)
  for (const misdated of kept.slice(3, 6)) expect(Math.abs(Date.parse(misdated.OccurredAt) - Date.now())).toBeLessThan(60_000)
})

test('an operator who works as a user leaves no events and takes over no phone', async () => {
  const { accountId, administratorId } = await makeAccount(db)
  const employeeId = await makeUser(db, accountId)
  const operatorId = await makeUser(db, null)
  const [administrator, employee] = [await signIn(administratorId), await signIn(employeeId)]
  const device = { Token: 'phone', Platform: 'ios' }

  for (const { post } of [await signIn(operatorId), await signIn(operatorId, { as: employeeId })]) {
    expect(await post('usage-events/batch', { Events: [event()] })).toMatchObject({ status: 200 })
  }
  expect(await db.$count(usageEvents, eq(usageEvents.AccountId, accountId))).toBe(0)

  expect(await administrator.post('push/register', device)).toMatchObject({ status: 200 })
  expect(await employee.post('push/register', device)).toMatchObject({ status: 200 })
  expect(await (await signIn(operatorId, { as: administratorId })).post('push/register', device)).toMatchObject({ status: 200 })
  expect(await db.select({ UserId: pushDevices.UserId }).from(pushDevices)).toEqual([{ UserId: employeeId }])
  expect(await employee.post('push/register', { ...device, Platform: 'palm' })).toMatchObject({ status: 400, errors: ['Unknown platform: palm. Допустимо: windows, macos, android, ios.'] })
})
