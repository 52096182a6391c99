import { expect, test } from 'vitest'
import type { AccountUsageDashboard, ActiveUserOfDay } from '../../records/operator'
import { OrderStatus } from '../../records/orders'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeBookingRequest } from '../sample/builders/catalogues'
import { makeClient } from '../sample/builders/clients'
import { makeAccount, makeLogEntry, makeUsageEvent } from '../sample/builders/operator'
import { makeOrder } from '../sample/builders/orders'
import { newId } from '../tables/ids'
import { signIn, useTestServer } from '../testing/testServer'

useTestServer()

const before = '2026-03-02T23:59:59.999Z'
const monday = '2026-03-03T00:00:00.000Z'
const wednesday = '2026-03-05T23:59:59.999Z'
const after = '2026-03-06T00:00:00.000Z'

async function openDashboard(accountId: string) {
  const operator = await signIn(await makeUser(db, null))
  const path = `superadmin/accounts/${accountId}/dashboard`
  return {
    ask: (query: string) => operator.get<AccountUsageDashboard>(`${path}?${query}`),
    activeUsers: async (date: string) => (await operator.get<{ Users: ActiveUserOfDay[] }>(`${path}/active-users?date=${date}`)).content.Users,
  }
}

test('a dashboard counts the UTC days from one to another, both included', async () => {
  const { accountId, administratorId } = await makeAccount(db, { name: 'Гараж' })
  for (const CreatedAt of [before, monday, wednesday, after]) {
    const Status = CreatedAt === monday ? OrderStatus.Deleted : OrderStatus.Closed
    await makeOrder(db, accountId, { CreatedAt, Status, ClosedAt: CreatedAt })
    await makeClient(db, accountId, { CreatedAt })
    await makeBookingRequest(db, accountId, { CreatedAt })
    await makeUsageEvent(db, accountId, administratorId, { CreatedAt })
  }
  const { content } = await (await openDashboard(accountId)).ask('from=2026-03-03&to=2026-03-05')
  expect(content).toMatchObject({
    AccountName: 'Гараж',
    Kpi: { OrdersCreated: 2, OrdersClosed: 1, ClientsCreated: 2, BookingRequests: 2, ActiveUsers: 1, TotalEvents: 2, TotalMutations: 0 },
  })
  const days = ['2026-03-03', '2026-03-04', '2026-03-05'].map((Date, at) => ({ Date, Count: [1, 0, 1][at] }))
  expect([content.OrdersPerDay, content.ActiveUsersPerDay, content.EventsPerDay]).toEqual([days, days, days])
  expect(content.ActionsBreakdown[1]).toEqual({ Date: '2026-03-04', PageViews: 0, Clicks: 0, FormOpens: 0, EditorOpens: 0 })
})

test('only what the people of the shop have done counts', async () => {
  const { accountId, administratorId: olga } = await makeAccount(db)
  const gone = newId()
  const other = await makeAccount(db)
  await makeUsageEvent(db, other.accountId, other.administratorId, { CreatedAt: monday })
  for (const change of [
    { UserId: olga },
    { UserId: olga, Method: 'PUT', CreatedAt: wednesday },
    { UserId: gone, UserName: null },
    { UserId: newId(), IsImpersonated: true },
    { UserId: newId(), UserRole: 'SuperAdmin' as const },
    { UserId: null, UserRole: null },
    { UserId: newId(), StatusCode: 400 },
    { UserId: newId(), Route: 'api/auth/login' },
  ]) {
    await makeLogEntry(db, accountId, { CreatedAt: monday, ...change })
  }
  const click = { CreatedAt: monday, EventType: 'click', Component: 'orders.create' } as const
  for (const event of [click, click, { ...click, Component: null }, { ...click, EventType: 'form_open', Component: 'deposit.create' } as const, { CreatedAt: monday }]) {
    await makeUsageEvent(db, accountId, olga, event)
  }

  const dashboard = await openDashboard(accountId)
  const { content } = await dashboard.ask('from=2026-03-03&to=2026-03-05')
  expect(content).toMatchObject({
    Kpi: { ActiveUsers: 2, TotalEvents: 5, TotalMutations: 3 },
    ActionsBreakdown: [{ PageViews: 1, Clicks: 3, FormOpens: 1, EditorOpens: 0 }, {}, {}],
    TopPages: [{ Key: '/accounts/{id}/orders', Count: 1 }],
    TopActions: [{ Key: 'orders.create', Count: 2 }, { Key: 'deposit.create', Count: 1 }],
    TopMutations: [{ Key: 'POST api/accounts/{accountId}/auto-service-orders', Count: 2 }, { Key: 'PUT api/accounts/{accountId}/auto-service-orders', Count: 1 }],
  })
  expect(content.ActiveUsersPerDay.map((day) => day.Count)).toEqual([2, 0, 1])

  const users = await dashboard.activeUsers('2026-03-03')
  expect(users.toSorted((a, b) => b.EventCount - a.EventCount)).toEqual([
    { UserId: olga, Name: 'Ольга Климова', Email: expect.stringContaining('klimova'), ActionCount: 1, EventCount: 5, LastSeenAt: monday },
    { UserId: gone, Name: null, Email: null, ActionCount: 1, EventCount: 0, LastSeenAt: monday },
  ])
  expect(await dashboard.activeUsers('2026-03-04')).toEqual([])
})

test.each(['', 'from=2026-03-05&to=2026-03-03', 'from=2026-02-30&to=2026-03-03'])('the period "%s" is refused', async (query) => {
  const { accountId } = await makeAccount(db)
  expect(await (await openDashboard(accountId)).ask(query)).toMatchObject({ status: 400, errors: ["Параметр 'to' должен быть больше 'from'"] })
  expect(await (await openDashboard(newId())).ask(query)).toMatchObject({ status: 404, errors: ['Аккаунт не найден'] })
})

test('a year is the longest period', async () => {
  const { ask } = await openDashboard((await makeAccount(db)).accountId)
  expect((await ask('from=2024-01-01&to=2025-01-01')).content.OrdersPerDay).toHaveLength(367)
  expect(await ask('from=0100-01-01&to=2025-01-01')).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
})
