import { eq } from 'drizzle-orm'
import { beforeEach, expect, test, vi } from 'vitest'
import { type BookingRequest, BookingRequestStatus } from '../../../records/catalogues'
import { Module } from '../../../records/modules'
import type { WorkOrder } from '../../../records/orders'
import { db } from '../../core/database'
import { makeBookingRequest } from '../../sample/builders/catalogues'
import { makeClient } from '../../sample/builders/clients'
import { clients } from '../../tables/clients'
import { attempts } from '../../tables/core'
import { newId } from '../../tables/ids'
import { accountModules, accounts } from '../../tables/operator'
import { openShop } from '../../testing/openShop'
import { ask, type SignedIn, useTestServer } from '../../testing/testServer'

useTestServer()
// The log says that these shops have no bot to tell them of a request.
vi.spyOn(console, 'warn').mockReturnValue()

let accountId: string
let shop: string
let path: string
let administrator: SignedIn
let receptionist: SignedIn

beforeEach(async () => {
  const opened = await openShop()
  ;({ accountId, administrator, path: shop } = opened)
  path = `${shop}/booking-requests`
  receptionist = await opened.signInEmployee(Module.Booking)
})

const list = async () => (await receptionist.get<BookingRequest[]>(path)).content
const accept = async (requestId: string) => (await receptionist.post<{ OrderId: string }>(`${path}/${requestId}/convert-to-order`, null)).content.OrderId
const showOrder = async (orderId: string) => (await administrator.get<WorkOrder>(`${shop}/auto-service-orders/${orderId}`)).content

test('an accepted request becomes an order of the visitor, planned for the time he asked for', async () => {
  const requestId = await makeBookingRequest(db, accountId, { VehicleInfo: 'Kia Rio, Е214КХ152', Notes: 'Перезвонить после шести' })
  const orderId = await accept(requestId)

  const order = await showOrder(orderId)
  expect(order).toMatchObject({
    PlannedStartAt: '2026-05-04T07:00:00.000Z',
    PlannedDurationMinutes: null,
    AssignedPostId: null,
    VehicleId: null,
    Notes: 'Онлайн-запись: Замена масла\nАвтомобиль: Kia Rio, Е214КХ152\nПерезвонить после шести',
    Client: { ClientType: 0, FirstName: 'Глеб', LastName: '', Phone: '+7 (900) 555-01-02' },
  })
  expect(await list()).toMatchObject([
    { Id: requestId, Status: BookingRequestStatus.ConvertedToOrder, ConvertedToOrderId: orderId, ConvertedToOrderNumber: order.OrderNumber },
  ])
  const found = await administrator.get(`${shop}/auto-service-clients?search=89005550102`)
  expect(found.total).toBe(1)
})

test('two users who accept one request get one order, and two requests of a new visitor make one client', async () => {
  const [first = '', second = ''] = await Promise.all(
    ['+7 (900) 555-01-02', '8 900 5550102'].map((ClientPhone) => makeBookingRequest(db, accountId, { ClientPhone })),
  )
  const orderIds = await Promise.all([first, second, first, second, first].map(accept))
  expect(new Set(orderIds).size).toBe(2)
  expect(orderIds[2]).toBe(orderIds[0])
  expect(await db.$count(clients, eq(clients.AccountId, accountId))).toBe(1)
})

test('the visitor is known by his phone number, however it is written', async () => {
  const other = await openShop()
  await makeClient(db, other.accountId, { Phone: '+7 900 555-01-02' })
  const older = await makeClient(db, accountId, { AdditionalPhone: '9005550102', CreatedAt: '2020-01-01T00:00:00.000Z' })
  const newest = await makeClient(db, accountId, { Phone: '8 (900) 555 01 02' })
  const main = await makeClient(db, accountId, { Phone: '+79005550102', CreatedAt: '2021-01-01T00:00:00.000Z' })
  await makeClient(db, accountId, { Phone: '+7 900 555-01-02, 03' })
  const foreigner = await makeClient(db, accountId, { Phone: '+375 29 555-01-02' })

  const clientOf = async (ClientPhone: string) => (await showOrder(await accept(await makeBookingRequest(db, accountId, { ClientPhone })))).ClientId
  expect(await clientOf('900-555-01-02')).toBe(main)
  expect(await clientOf('375295550102')).toBe(foreigner)
  await db.update(clients).set({ Phone: null }).where(eq(clients.Id, main))
  expect(await clientOf('8 900 555 01 02')).toBe(newest)
  await db.update(clients).set({ Phone: null }).where(eq(clients.Id, newest))
  expect(await clientOf('+79005550102')).toBe(older)
})

test('any status may follow another, but a request that has its order stays converted', async () => {
  const requestId = await makeBookingRequest(db, accountId)
  const countNew = async () => (await receptionist.get(`${path}/new-count`)).content
  const change = async (Status: BookingRequestStatus) =>
    (await receptionist.put<BookingRequest>(`${path}/${requestId}`, { Status, Notes: 'Ждёт звонка' })).content

  expect(await countNew()).toBe(1)
  expect(await change(BookingRequestStatus.ConvertedToOrder)).toMatchObject({ Status: 2, Notes: 'Ждёт звонка', ConvertedToOrderId: null })
  expect(await countNew()).toBe(0)
  expect(await change(BookingRequestStatus.New)).toMatchObject({ Status: 0 })
  const orderId = await accept(requestId)
  expect(await change(BookingRequestStatus.Rejected)).toMatchObject({ Status: 2, ConvertedToOrderId: orderId })
})

test('a request of another shop is not to be found', async () => {
  const foreign = await makeBookingRequest(db, (await openShop()).accountId)
  const unknown = newId()
  const changed = { Status: BookingRequestStatus.Rejected, Notes: null }
  expect(await receptionist.put(`${path}/${foreign}`, changed)).toMatchObject({ status: 404, errors: ['Заявка не найдена'] })
  expect(await receptionist.post(`${path}/${unknown}/convert-to-order`, null)).toMatchObject({ status: 404, errors: [`Заявка ${unknown} не найдена`] })
})

const visit = { ServiceName: 'ТО', DesiredAt: '2026-05-04T07:00:00.000Z', VehicleInfo: null, ClientName: 'Глеб', ClientPhone: '+7 (900) 555-01-02' }
/** As the widget does, from an address that hasn't asked lately. */
async function book(body: object, account = accountId) {
  await db.delete(attempts).where(eq(attempts.Kind, 'booking'))
  return ask('POST', `public/accounts/${account}/booking-requests`, body)
}

test('a visitor learns what is missing, in the order of the fields', async () => {
  const cases: [object, string][] = [
    [{ ...visit, ServiceName: ' ', DesiredAt: '' }, 'Укажите услугу'],
    [{ ...visit, DesiredAt: undefined, ClientName: '' }, 'Укажите желаемую дату'],
    [{ ...visit, DesiredAt: '31.02.2026' }, 'Укажите желаемую дату'],
    [{ ...visit, DesiredAt: '0027-02-02T07:00:00.000Z' }, 'Укажите желаемую дату'],
    [{ ...visit, ClientName: '', ClientPhone: '' }, 'Укажите ваше имя'],
    [{ ...visit, ClientPhone: '(900) 555-01-0' }, 'Укажите корректный телефон'],
    [{ ...visit, ClientPhone: '1234567890123456' }, 'Укажите корректный телефон'],
  ]
  for (const [body, text] of cases) expect(await book(body)).toMatchObject({ status: 400, errors: [text] })
  expect(await book(visit, '%20')).toMatchObject({ status: 400, errors: ['Укажите accountId'] })
  expect(await book(visit, '')).toMatchObject({ status: 400, errors: ['Укажите accountId'] })
  expect(await list()).toEqual([])
})

test('only a shop that is open takes bookings, and no more than 30 in an hour', async () => {
  const closed = { status: 404, errors: ['Автосервис не найден'] }
  expect(await book(visit, newId())).toMatchObject(closed)
  for (const change of [{ IsArchived: true }, { IsActive: false }]) {
    await db.update(accounts).set(change).where(eq(accounts.Id, accountId))
    expect(await book(visit)).toMatchObject(closed)
    await db.update(accounts).set({ IsArchived: false, IsActive: true }).where(eq(accounts.Id, accountId))
  }
  await db.update(accountModules).set({ IsSwitchedOff: true }).where(eq(accountModules.Module, Module.Booking))
  expect(await book(visit)).toMatchObject(closed)
  await db.update(accountModules).set({ IsSwitchedOff: false }).where(eq(accountModules.Module, Module.Booking))

  expect(await book({ ...visit, ClientName: '' })).toMatchObject({ status: 400 })
  for (let sent = 0; sent < 30; sent++) expect(await book(visit)).toMatchObject({ status: 200, content: null })
  const refusal = { status: 429, errors: ['Слишком много заявок за короткое время. Попробуйте позже.'] }
  expect(await book(visit)).toMatchObject(refusal)
  expect(await list()).toHaveLength(30)

  const another = (await openShop()).accountId
  expect(await book(visit, another)).toMatchObject({ status: 200 })
  const statuses = await Promise.all(Array.from({ length: 6 }, async () => (await ask('POST', `public/accounts/${another}/booking-requests`, {})).status))
  expect(statuses.toSorted()).toEqual([400, 400, 400, 400, 429, 429])
})
