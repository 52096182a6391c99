/*
 * Plays a visitor who fills in the demonstration form and meets a refusal, a lost connection and
 * at last success, then checks that the contact links resist copying. The stubbed fetch records
 * each request body and answers with whatever reply holds at that moment, so a test sets reply
 * before it clicks.
 */
import { createEvent, fireEvent, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openGuestPage } from '../../testing/openGuestPage'
import { operator } from '../operator'
import { ContactsPage } from './ContactsPage'

/** What the back end answers; a failure stands for a lost connection. */
let reply: object | Error
const requests: unknown[] = []

beforeEach(() => {
  // The array is a constant shared by the tests, so it is emptied in place.
  requests.length = 0
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
    // Recorded before the failure is thrown, so attempts that lose the connection count too.
    requests.push(JSON.parse(String(body)))
    if (reply instanceof Error) throw reply
    return Response.json(reply)
  })
})

afterEach(() => vi.unstubAllGlobals())

const open = () => openGuestPage('/contacts', { '/contacts': <ContactsPage /> })

it('sends a wish for a demonstration as it was typed, once the visitor has consented', async () => {
  open()
  const send = screen.getByRole<HTMLButtonElement>('button', { name: 'Отправить заявку' })
  // Enter in a field would normally submit the form; without consent it must not, and the list of
  // requests at the end has no entry for it. The space after the name is meant to arrive
  // untrimmed.
  await userEvent.type(screen.getByLabelText('Имя'), 'Анна {Enter}')
  expect(send.disabled).toBe(true)
  await userEvent.click(screen.getByRole('checkbox'))

  // Two messages are expected as one alert, joined by a full stop and a space.
  reply = { Errors: ['Укажите корректный телефон', 'Повторите попытку позже'] }
  await userEvent.click(send)
  expect((await screen.findByRole('alert')).textContent).toBe('Укажите корректный телефон. Повторите попытку позже')
  reply = new TypeError('Failed to fetch')
  await userEvent.click(send)
  expect(await screen.findByText('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')).toBeTruthy()

  // The button shows an en dash, while the request below carries a hyphen: '1-3'.
  await userEvent.click(screen.getByRole('button', { name: '1–3' }))
  await userEvent.type(screen.getByLabelText('Основная задача'), 'Склад{Enter}Касса')
  reply = {}
  await userEvent.click(send)
  expect(await screen.findByText('Заявка отправлена. Спасибо! Мы свяжемся с вами в течение рабочего дня.')).toBeTruthy()
  expect(screen.queryByLabelText('Имя')).toBeNull()
  // Three sends make three requests. The first two are equal because a failure leaves the typed
  // values in the form, and '4-8' is what goes out when nobody touches the choice of bays.
  const request = { Service: '', City: '', Name: 'Анна ', Phone: '', Bays: '4-8', Task: '' }
  expect(requests).toEqual([request, request, { ...request, Bays: '1-3', Task: 'Склад\nКасса' }])
})

it.each([
  [operator.email, `mailto:${operator.email}`],
  [operator.phone, `tel:+${operator.phoneDigits}`],
])('%s is there to be used, not to be copied', (text, address) => {
  open()
  // The search is limited to the main part because the header has a phone link with the same
  // address.
  const link = screen.getByRole('main').querySelector(`[href="${address}"]`)!
  expect(link.textContent).toBe(text)
  for (const event of [createEvent.copy(link), createEvent.cut(link), createEvent.contextMenu(link)]) {
    fireEvent(link, event)
    expect(event.defaultPrevented).toBe(true)
  }
})
