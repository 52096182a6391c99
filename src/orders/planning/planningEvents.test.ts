import { expect, it } from 'vitest'
import type { OrderPlanningEntry } from '../../../records/orders'
import { nearestShown, toPlanningEvents } from './planningEvents'

const posts = [{ Id: 'post-1', Name: 'Яма', SortOrder: 1, IsActive: true }]
const entry: OrderPlanningEntry = {
  Id: 'order-1',
  OrderNumber: '4186',
  ClientName: 'Лебедева Анна',
  VehicleName: 'Kia Rio',
  VehicleLicensePlate: 'А045НН761',
  Status: 3,
  PlannedStartAt: '2026-05-04T10:00:00.000Z',
  PlannedDurationMinutes: 45,
  AssignedPostId: 'post-1',
}

it.each([
  [{}, '4186 · Лебедева Анна · Kia Rio (А045НН761) · Выполняется'],
  [{ ClientName: '', VehicleLicensePlate: '' }, '4186 · Kia Rio · Выполняется'],
  [{ VehicleName: '', Status: 99 as never }, '4186 · Лебедева Анна'],
])('an order is told by what is known of it: %o', (known, title) => {
  expect(toPlanningEvents({ ...entry, ...known }, posts)[0]).toMatchObject({ id: 'order-1', resourceIds: ['post-1'], title })
})

it.each([
  [{}, 45],
  [{ PlannedDurationMinutes: null }, 60],
  [{ AssignedPostId: null }, undefined],
  [{ PlannedStartAt: null }, undefined],
])('it takes as long as is planned, an hour if nobody has said, and needs time and post: %o', (known, minutes) => {
  const [event] = toPlanningEvents({ ...entry, ...known }, posts)
  expect(event && (Date.parse(event.end) - Date.parse(event.start)) / 60_000).toBe(minutes)
})

it.each([
  ['2027-01-04T06:30', '2027-01-04T08:00'],
  ['2027-01-04T12:15', '2027-01-04T12:15'],
  ['2027-01-05T22:00', '2027-01-05T21:30'],
  ['2027-01-03T19:00', '2027-01-04T08:00'],
  ['2027-01-06T03:30', '2027-01-05T21:30'],
])('an order let go at %s begins at %s, where the calendar shows it', (time, start) => {
  const days = { activeStart: new Date('2027-01-04T00:00'), activeEnd: new Date('2027-01-06T00:00') }
  expect(nearestShown(new Date(time), days, 30)).toEqual(new Date(start))
})
