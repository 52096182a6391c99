import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { openNewOrder } from './openNewOrder'
import { signIn } from './signIn'

const timezoneId = 'Europe/Moscow'

it.each([1440, 390])('an order moves to another post with what a colleague has planned, but stays where it is once a colleague has closed it, %i pixels wide', async (width) => {
  const isPhone = width < 1024
  const [receptionist, planner] = await Promise.all([
    signIn('administrator', { timezoneId }),
    signIn('administrator', { viewport: { width, height: 900 }, isMobile: isPhone, hasTouch: isPhone, timezoneId }),
  ])
  const number = await planNewOrder(receptionist, 'Развал-схождение')
  const order = planner.getByRole('main').getByRole('button', { name: new RegExp(`^${number} · `) })
  const openPlan = () => planner.getByRole('link', { name: 'Планирование постов' }).first().click()
  const drag = isPhone ? dragWithFinger : dragWithMouse
  const answer = () => planner.waitForResponse((reply) => reply.request().method() === 'PUT')

  await openPlan()
  await order.waitFor()
  await receptionist.getByRole('link', { name: number, exact: true }).click()
  await receptionist.getByLabel('Длительность, мин').fill('90')
  await receptionist.getByRole('button', { name: 'Сохранить' }).click()
  await receptionist.waitForURL('**/orders')
  const [moved] = await Promise.all([answer(), drag(order, planner.getByText('Шиномонтаж', { exact: true }))])
  expect(moved.status()).toBe(200)
  await order.click()
  await planner.waitForURL('**/edit')
  const chosenPost = planner.getByLabel('Пост', { exact: true }).locator('option:checked')
  await expect.poll(() => chosenPost.innerText()).toBe('Шиномонтаж')
  expect(await planner.getByLabel('Длительность, мин').inputValue(), 'as a colleague has changed it meanwhile').toBe('90')

  await openPlan()
  await order.waitFor()
  await closeOrder(receptionist, number)
  const [refused] = await Promise.all([answer(), drag(order, planner.getByText('Развал-схождение', { exact: true }))])
  expect(refused.status()).toBe(409)
  await planner.getByRole('alert').getByText('Заказ закрыт. Чтобы редактировать — сначала смените статус.').waitFor()
  const post = await middleOf(planner.getByText('Шиномонтаж', { exact: true }))
  await expect.poll(async () => Math.abs((await middleOf(order)).y - post.y)).toBeLessThan(40)
})

it('the keyboard and the ear learn what has no room on the calendar', async () => {
  const planner = await signIn('planner', { timezoneId })
  await planner.getByRole('link', { name: 'Планирование постов' }).first().click()
  await planner.getByRole('button', { name: 'Неделя' }).click()
  const order = planner.getByRole('main').locator('[data-order]').first()
  await order.focus()
  const name = await order.textContent()
  // Read aloud, it says when and where, too.
  const [, title] = /^(.+), \d\d\.\d\d, \d\d:\d\d–\d\d:\d\d, (?:Подъёмник|Развал|Шиномонтаж).*$/.exec(name!)!
  await planner.getByRole('tooltip').getByText(title!).waitFor()
  await planner.keyboard.press('Escape')
  expect(await planner.getByRole('tooltip').count()).toBe(0)
})

const today = () => new Date().toLocaleDateString('sv-SE', { timeZone: timezoneId })

async function planNewOrder(page: Page, post: string) {
  const number = await openNewOrder(page)
  await page.getByLabel('Пост', { exact: true }).selectOption(post)
  await page.getByLabel('Начало').fill(`${today()}T08:00`)
  await page.getByLabel('Длительность, мин').fill('60')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.waitForURL('**/orders')
  return number
}

async function closeOrder(page: Page, number: string) {
  page.on('dialog', (dialog) => dialog.accept())
  await page.getByRole('searchbox').fill(number)
  const order = page.getByRole('row').or(page.getByRole('listitem')).filter({ has: page.getByRole('link', { name: number, exact: true }) })
  const stored = page.waitForResponse('**/status')
  await order.getByLabel('Статус заказа').selectOption('Закрыт')
  await stored
}

/** Away from the lines between the half-hours. */
async function middleOf(element: Locator) {
  const { x, y, width, height } = (await element.boundingBox())!
  return { x: x + width / 3, y: y + height / 2 }
}

async function dragWithMouse(event: Locator, row: Locator) {
  const { mouse } = event.page()
  const { x, y } = await middleOf(event)
  await mouse.move(x, y)
  await mouse.down()
  await mouse.move(x, (await middleOf(row)).y, { steps: 5 })
  await mouse.up()
}

/** It lifts the event by resting on it. */
async function dragWithFinger(event: Locator, row: Locator) {
  await event.scrollIntoViewIfNeeded()
  const page = event.page()
  const browser = await page.context().newCDPSession(page)
  const from = await middleOf(event)
  const to = { x: from.x, y: (await middleOf(row)).y }
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', from)
  await page.waitForTimeout(400)
  await touch('touchMove', to)
  await touch('touchEnd')
}
