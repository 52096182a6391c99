import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, it, vi } from 'vitest'
import { type BookingRequest, BookingRequestStatus } from '../../../records/catalogues'
import { openTab } from '../../testing/openTab'
import { BookingRequestsPage } from './BookingRequestsPage'

const path = '/booking-requests'

const makeBooking = (known: Partial<BookingRequest> = {}): BookingRequest => ({
  Id: 'r1',
  Status: BookingRequestStatus.New,
  CreatedAt: '2026-05-03T07:00:00.000Z',
  DesiredAt: '2026-05-04T07:00:00.000Z',
  ClientName: 'Глеб',
  ClientPhone: '+7 (900) 555-01-02',
  ServiceName: 'Замена масла',
  VehicleInfo: null,
  Notes: 'Перезвонить',
  ConvertedToOrderId: null,
  ConvertedToOrderNumber: null,
  ...known,
})
const converted = { Status: BookingRequestStatus.ConvertedToOrder, ConvertedToOrderId: 'o1', ConvertedToOrderNumber: '117' }
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

const say = vi.fn()
const ask = vi.fn(() => true)
beforeEach(() => {
  say.mockClear()
  vi.stubGlobal('alert', say)
  vi.stubGlobal('confirm', ask)
})

it('gives a shop without bookings the code for its website, and finds the bookings of one that has many', async () => {
  const answers: Record<string, object> = { [`GET ${path}`]: { Errors: ['Модуль выключен'] } }
  openTab(<BookingRequestsPage />, answers)
  await screen.findByText('Модуль выключен')
  expect(screen.queryByRole('button', { name: 'Код виджета' })).toBeNull()
  answers[`GET ${path}`] = { Content: [] }
  await press('Повторить')
  const code = await screen.findByLabelText<HTMLTextAreaElement>('Код виджета')
  expect(code.value).toBe(
    '<script\n  src="http://localhost:3000/widget/booking.js"\n  data-account="account-1"\n  defer>\n</script>\n<div id="velkora-booking-root"></div>',
  )
  await press('Скрыть')
  await press('Код виджета')
})

it('narrows the bookings by status and text', async () => {
  const many = Array.from({ length: 300 }, (_, at) => makeBooking({ Id: `r${at}`, Status: at % 2 ? 1 : 0, ClientPhone: `+7 900 555 0${100 + at}` }))
  openTab(<BookingRequestsPage />, { [`GET ${path}`]: { Content: many } })
  await screen.findByText('Все заявки · 300 заявок')
  expect(screen.getAllByRole('row').length).toBeLessThan(60)
  await press('Новые')
  const search = screen.getByRole('searchbox')
  for (const typed of ['0132', '8 (900) 555-01-32', '+7900 5550132', '9005550132']) {
    await userEvent.clear(search)
    await screen.findByText('Новая · 150 заявок')
    await userEvent.type(search, typed)
    await screen.findByText('Новая · 1 заявка')
  }
})

it('keeps the stored status when a change is refused, and shows the true one when a colleague was first', async () => {
  const answers: Record<string, object> = { [`GET ${path}`]: { Content: [makeBooking()] }, [`PUT ${path}/r1`]: { Errors: ['Нет доступа'] } }
  const sent = openTab(<BookingRequestsPage />, answers)
  const select = await screen.findByLabelText<HTMLSelectElement>('Статус')
  await userEvent.selectOptions(select, 'Отклонена')
  await waitFor(() => expect(say).toHaveBeenCalledWith('Нет доступа'))
  expect(select.value).toBe('0')
  expect(sent).toEqual([[`PUT ${path}/r1`, { Status: BookingRequestStatus.Rejected, Notes: 'Перезвонить' }]])

  answers[`PUT ${path}/r1`] = { Content: makeBooking(converted) }
  await userEvent.selectOptions(select, 'Отклонена')
  const order = await screen.findByRole('link', { name: '117' })
  expect(order.getAttribute('href')).toBe('/accounts/account-1/orders/o1/edit')
  // It keeps the focus.
  expect(select.ariaDisabled).toBe('true')
})

it('whoever may not open orders stays after accepting, and sees the order without a way to it', async () => {
  const answers: Record<string, object> = { [`GET ${path}`]: { Content: [makeBooking()] }, [`POST ${path}/r1/convert-to-order`]: { Content: { OrderId: 'o1' } } }
  openTab(<BookingRequestsPage />, answers, { AccessRights: [11301] })
  await screen.findByRole('rowheader', { name: /^Глеб/ })
  ask.mockReturnValueOnce(false)
  await press('Принять как заказ-наряд')
  expect(screen.queryByText('117')).toBeNull()

  answers[`GET ${path}`] = { Content: [makeBooking(converted)] }
  await press('Принять как заказ-наряд')
  const number = await screen.findByText('117')
  expect(within(number.closest('tr')!).queryByRole('link', { name: '117' })).toBeNull()
  screen.getByText('Глеб')
})
