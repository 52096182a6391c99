/*
 * Follows a booking from the widget on a shop's website to an order in the application, and checks
 * what an employee limited to planning can reach. The first journey uses two browser pages, the
 * receptionist's and the visitor's, joined by the snippet copied from one and by the visitor's
 * name, which the other searches for.
 */
import { expect, inject, it } from 'vitest'
import { startStandIn } from '../server/testing/startStandIn'
import { newMark } from './newMark'
import { deskAndPhone, openPage } from './openPage'
import { signIn } from './signIn'

it.each(deskAndPhone)('a visitor of the website of a shop books a visit that becomes a planned order, $viewport.width pixels wide', async (options) => {
  const receptionist = await signIn('administrator', options)
  // Playwright dismisses a page's dialogs unless somebody listens, which would answer a
  // confirmation with no.
  receptionist.on('dialog', (dialog) => dialog.accept())
  await receptionist.getByRole('link', { name: 'Онлайн-запись (виджет)' }).first().click()
  await receptionist.getByRole('button', { name: 'Код виджета' }).click()
  const snippet = await receptionist.getByRole('textbox', { name: 'Код виджета' }).inputValue()
  expect(snippet).toContain(`src="${inject('application').address}/widget/booking.js"`)

  // Puts the snippet into a bare page just as it was copied, so the widget has nothing but its own
  // tag to start from.
  const website = await startStandIn(() => ({ body: `<!doctype html><html lang="ru"><h1>Гараж на Лесной</h1>${snippet}</html>` }))
  const visitor = await openPage(options)
  await visitor.goto(website.address)
  const mark = newMark()
  const name = `Вера ${mark}`
  await visitor.getByRole('button', { name: 'Записаться на сервис' }).click()
  await visitor.getByLabel('Нужная услуга *').fill('Замена свечей')
  await visitor.getByLabel('Ваше имя *').fill(name)
  await visitor.getByLabel('Телефон *').fill(`+7 (900) 5${mark}`)
  // The form proposes a time by itself. It is kept here, before the form is gone, to be compared
  // with the start of the order.
  const desired = await visitor.getByLabel('Желаемая дата и время *').inputValue()
  await visitor.getByRole('button', { name: 'Отправить заявку' }).click()
  await visitor.getByText('Спасибо!').waitFor()
  website.stop()

  // This page was loaded before the booking was made.
  await receptionist.reload()
  await receptionist.getByRole('searchbox').fill(name)
  await receptionist.getByRole('button', { name: 'Принять как заказ-наряд' }).click()
  await receptionist.waitForURL('**/orders/*/edit')
  await receptionist.getByText(name).first().waitFor()
  expect(await receptionist.getByLabel('Начало').inputValue()).toBe(desired)
})

it.each(deskAndPhone)('who only plans the posts sees no bookings and opens no orders, $viewport.width pixels wide', async (options) => {
  const planner = await signIn('planner', options)
  await planner.getByRole('link', { name: 'Планирование постов' }).first().click()
  await planner.getByRole('button', { name: 'Неделя' }).click()
  const order = planner.getByRole('main').locator('[data-order]').first()
  await order.click()
  // A click on an order must leave the planner where he was.
  expect(new URL(planner.url()).pathname).toMatch(/\/planning$/)

  expect(await planner.getByRole('link', { name: 'Онлайн-запись (виджет)' }).count()).toBe(0)
  // Without a link the address can still be typed; that has to end on the home page.
  await planner.goto(planner.url().replace(/planning$/, 'booking-requests'))
  await planner.getByRole('heading', { name: 'Главная' }).waitFor()
})
