/*
 * Checks the planning calendar over HTTP: which orders a range shows, how moving an order changes
 * it, and who is refused. Each test starts with a new account and a user who holds only the
 * planning right; where the full order or its history has to be read, a second user with the
 * orders right is signed in. Most cases sit a minute to either side of a boundary, so the times
 * and durations must be changed together.
 */
import { eq } from 'drizzle-orm'
import { beforeEach, expect, test } from 'vitest'
import { accessRightOf, Module } from '../../records/modules'
import { type OrderHistoryEntry, type OrderPlanningEntry, OrderStatus, type WorkOrder } from '../../records/orders'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makePost } from '../sample/builders/catalogues'
import { makeClient, makeVehicle } from '../sample/builders/clients'
import { makeAccount } from '../sample/builders/operator'
import { makeOrder } from '../sample/builders/orders'
import { newId } from '../tables/ids'
import { accountModules } from '../tables/operator'
import { signIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let path: string
let planner: Awaited<ReturnType<typeof signIn>>

beforeEach(async () => {
  accountId = (await makeAccount(db)).accountId
  path = `accounts/${accountId}/auto-service-orders`
  // This user has no right to orders, which shows that planning works without it.
  planner = await signIn(await makeUser(db, accountId, { rights: [accessRightOf(Module.Planning)] }))
})

const list = (from: string, to: string) => planner.get<OrderPlanningEntry[]>(`${path}/planning?${new URLSearchParams({ from, to })}`)
/**
 * Twenty-four hours from 21:00 UTC, which is one calendar day at UTC+3.
 */
const monday = { from: '2026-05-03T21:00:00.000Z', to: '2026-05-04T21:00:00.000Z' }
const listMonday = async () => (await list(monday.from, monday.to)).content

test('a day has every order that touches it, in the order in which they begin', async () => {
  const ClientId = await makeClient(db, accountId)
  const VehicleId = await makeVehicle(db, ClientId, { LicensePlate: 'А 045 НН 761' })
  const AssignedPostId = await makePost(db, accountId)
  // Passing null keeps the duration null, while leaving out the status makes the order new.
  const plan = (PlannedStartAt: string, PlannedDurationMinutes: number | null, Status: OrderStatus = OrderStatus.New) =>
    makeOrder(db, accountId, { PlannedStartAt, PlannedDurationMinutes, Status })

  // Begins a minute before the day ends and runs past it. It is created first and expected last,
  // so the list can't be following the order of creation.
  const late = await makeOrder(db, accountId, { ClientId, VehicleId, AssignedPostId, PlannedStartAt: '2026-05-04T20:59:00.000Z', PlannedDurationMinutes: 30 })
  // 18:00 plus 181 minutes is 21:01, one minute into the day.
  const overnight = await plan('2026-05-03T18:00:00.000Z', 181)
  // Without a duration an order counts as an hour: 20:01 becomes 21:01, which still touches the
  // day.
  const forAnHour = await plan('2026-05-03T20:01:00.000Z', null)
  // 18:00 plus 180 minutes is 21:00 exactly. An order that ends as the day begins is left out, and
  // so is the next one, which has the usual hour from 20:00.
  await plan('2026-05-03T18:00:00.000Z', 180)
  await plan('2026-05-03T20:00:00.000Z', null)
  // The end of the range is not part of it, so an order that begins there belongs to the next day.
  await plan(monday.to, 60)
  // These two lie fully inside the day and are left out for their status alone.
  await plan(monday.from, 60, OrderStatus.Refused)
  await plan(monday.from, 60, OrderStatus.Deleted)
  // Same time, different account: it must not appear either.
  await makeOrder(db, (await makeAccount(db)).accountId, { PlannedStartAt: monday.from })

  const entries = await listMonday()
  expect(entries.map((entry) => entry.Id)).toEqual([overnight, forAnHour, late])
  expect(entries.at(-1)).toEqual({
    Id: late,
    OrderNumber: '1',
    ClientName: 'Ежова Марина',
    VehicleName: 'LADA Vesta',
    VehicleLicensePlate: 'А 045 НН 761',
    Status: OrderStatus.New,
    PlannedStartAt: '2026-05-04T20:59:00.000Z',
    PlannedDurationMinutes: 30,
    AssignedPostId,
  })
  // The hour assumed for filtering is not reported: the duration stays null. Absent names come as
  // empty strings.
  expect(entries[1]).toMatchObject({ ClientName: '', VehicleName: '', VehicleLicensePlate: '', PlannedDurationMinutes: null, AssignedPostId: null })
})

// The bounds must differ, and ranges that can't be read get the same message as reversed ones.
test.each([
  ['nothing', {}],
  ['no end', { from: monday.from }],
  ['an end at its beginning', { from: monday.from, to: monday.from }],
  ['no dates', { from: 'today', to: 'tomorrow' }],
])('a range with %s is refused', async (_, range) => {
  const reply = await planner.get(`${path}/planning?${new URLSearchParams(range)}`)
  expect(reply).toMatchObject({ status: 400, errors: ["Параметр 'to' должен быть больше 'from'"] })
})

test('a moved order changes its plan, nothing else, and remembers who moved it', async () => {
  const AssignedPostId = await makePost(db, accountId, { Name: 'Яма' })
  // The notes, service and part are there to be lost: comparing the whole order before and after
  // shows whether a move touched them.
  const orderId = await makeOrder(db, accountId, { Notes: 'Стук спереди', Services: [{}], Parts: [{}] })
  const administrator = await signIn(await makeUser(db, accountId, { rights: [accessRightOf(Module.Orders)] }))
  // UpdatedAt is taken out because it is the one field besides the plan that has to change; it is
  // compared separately below.
  const { UpdatedAt, ...before } = (await administrator.get<WorkOrder>(`${path}/${orderId}`)).content

  const plan = { PlannedStartAt: '2026-05-04T07:00:00.000Z', PlannedDurationMinutes: 150, AssignedPostId }
  expect((await planner.put(`${path}/${orderId}/planning`, plan)).content).toMatchObject({ Id: orderId, ...plan })
  expect(await listMonday()).toMatchObject([{ Id: orderId, ...plan }])

  const { UpdatedAt: changedAt, ...after } = (await administrator.get<WorkOrder>(`${path}/${orderId}`)).content
  expect(after).toEqual({ ...before, ...plan })
  expect(changedAt > UpdatedAt).toBe(true)
  const { content: history } = await administrator.get<OrderHistoryEntry[]>(`${path}/${orderId}/history`)
  // The history records the post by its name, not by its id.
  expect(history.map((entry) => [entry.FieldName, entry.NewValue])).toContainEqual(['Пост', 'Яма'])

  // Only the start is sent, so the duration of 150 and the post must survive. The next request
  // does the same with the duration alone.
  const later = { PlannedStartAt: '2026-05-04T09:00:00.000Z' }
  expect((await planner.put(`${path}/${orderId}/planning`, later)).content).toMatchObject({ ...plan, ...later })
  expect((await planner.put(`${path}/${orderId}/planning`, { PlannedDurationMinutes: 30 })).content).toMatchObject({ ...plan, ...later, PlannedDurationMinutes: 30 })

  // A duration of 0 is stored as null, and an explicit null takes the order off its post, whereas
  // leaving the field out would keep it.
  const withoutBay = { PlannedStartAt: plan.PlannedStartAt, PlannedDurationMinutes: 0, AssignedPostId: null }
  expect((await planner.put(`${path}/${orderId}/planning`, withoutBay)).content).toMatchObject({ PlannedDurationMinutes: null, AssignedPostId: null })
  // The stored duration is null at this point. A move that doesn't mention it writes down the 60
  // minutes that had been assumed.
  expect((await planner.put(`${path}/${orderId}/planning`, later)).content, 'as long as the calendar has shown it').toMatchObject({ PlannedDurationMinutes: 60 })
})

test('an order is not moved to a post that is gone, to another shop, or by a plan that can not be read', async () => {
  const orderId = await makeOrder(db, accountId)
  const foreign = await makePost(db, (await makeAccount(db)).accountId)
  const move = (AssignedPostId: string) => planner.put(`${path}/${orderId}/planning`, { PlannedStartAt: monday.from, PlannedDurationMinutes: 60, AssignedPostId })
  // An id that belongs to no post gives 404, one of another account's post gives 403.
  expect(await move(newId())).toMatchObject({ status: 404, errors: ['Пост не найден'] })
  expect(await move(foreign)).toMatchObject({ status: 403, errors: ['Пост не принадлежит этому аккаунту'] })
  // The first payload breaks off in the middle; the second is valid JSON but an array, which must
  // not pass as a plan with nothing to change.
  for (const payload of ['{"PlannedStartAt":', '[]']) expect(await planner.put(`${path}/${orderId}/planning`, undefined, { payload })).toMatchObject({ status: 400 })
  // The refused moves asked for Monday, so an empty Monday shows that none was stored.
  expect(await listMonday()).toEqual([])
})

test('who lacks the right reads so, unless the whole section is off', async () => {
  const receptionist = await signIn(await makeUser(db, accountId, { rights: [accessRightOf(Module.Orders)] }))
  const orderId = await makeOrder(db, accountId)
  // Neither request is complete: one has no range, the other an empty body. Getting 403 and not
  // 400 shows that access is checked before the input.
  const ask = () => Promise.all([receptionist.get(`${path}/planning`), receptionist.put(`${path}/${orderId}/planning`, {})])
  for (const reply of await ask()) expect(reply).toMatchObject({ status: 403, errors: ['Нет доступа к планированию'] })

  // With the account's modules gone, the same user gets the general refusal in place of the one
  // about planning.
  await db.delete(accountModules).where(eq(accountModules.AccountId, accountId))
  for (const reply of await ask()) expect(reply.errors).toEqual(['Нет доступа к разделу: модуль не подключён или нет права в роли'])
})
