import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import type { ServicePost } from '../records/catalogues'
import type { WorkOrder } from '../records/orders'
import { openNewOrder } from './openNewOrder'
import { deskAndPhone, openPage, todayIn } from './openPage'
import { openShop } from './openShop'
import { signIn, signInOn } from './signIn'

it.each(deskAndPhone)('an order moves to another post with what a colleague has planned, but stays where it is once a colleague has closed it, $viewport.width pixels wide', async (device) => {
  const { timezoneId, hasTouch } = device
  const [receptionist, planner] = await Promise.all([signIn('administrator', { timezoneId }), signIn('administrator', device)])
  const number = await planNewOrder(receptionist, 'Развал-схождение', todayIn(timezoneId))
  const order = planner.getByRole('main').getByRole('button', { name: new RegExp(`^${number} · `) })
  const openPlan = () => planner.getByRole('link', { name: 'Планирование постов' }).first().click()
  const drag = hasTouch ? dragWithFinger : dragWithMouse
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

it('an order stays as long as it was, and where it can be seen, wherever it is let go', async () => {
  const { chief, accountId, ask } = await openShop()
  const own = `accounts/${accountId}`
  const addPost = (Name: string) => ask<ServicePost>('POST', `${own}/auto-service-posts`, { Name, SortOrder: 1, IsActive: true })
  const [pit, stand] = [await addPost('Яма'), await addPost('Стенд')]
  const client = await ask<{ Id: string }>('POST', `${own}/auto-service-clients`, { ClientType: 0, LastName: 'Орлов', FirstName: 'Глеб' })
  const plan = async (PlannedStartAt: string, PlannedDurationMinutes?: number) => {
    const { Id } = await ask<WorkOrder>('POST', `${own}/auto-service-orders`, { ClientId: client.Id })
    const path = `${own}/auto-service-orders/${Id}`
    await ask('PUT', `${path}/planning`, { AssignedPostId: pit.Id, PlannedStartAt, PlannedDurationMinutes })
    return { path, event: page.locator(`[data-order="${Id}"]`).first() }
  }
  // On Sunday the clocks go forward.
  const page = await openPage({ timezoneId: 'Europe/Berlin' })
  const overnight = await plan('2027-03-26T19:00:00.000Z', 14 * 60)
  const short = await plan('2027-03-26T09:00:00.000Z')
  await signInOn(page, chief)
  await page.clock.setFixedTime('2027-03-26T08:00:00Z')
  await page.getByRole('link', { name: 'Планирование постов' }).first().click()

  // Held by its end, it begins before the hours that are shown; then beside the sheet, after them.
  const hour = (await short.event.boundingBox())!.width
  await drag(short.event, { x: 0.7 * hour }, { x: -2.5 * hour })
  await expect.poll(() => ask('GET', short.path)).toMatchObject({ PlannedStartAt: '2027-03-26T07:00:00.000Z', PlannedDurationMinutes: 60 })
  await expect.poll(() => short.event.textContent()).toContain('26.03, 08:00–09:00, Яма')
  await drag(short.event, { x: 4 }, { x: 14 * hour + 8 })
  await expect.poll(() => ask('GET', short.path)).toMatchObject({ PlannedStartAt: '2027-03-26T20:30:00.000Z', PlannedDurationMinutes: 60 })
  await short.event.waitFor()

  await page.getByRole('button', { name: 'Неделя' }).click()
  await page.getByText('Заказов на календаре: 2', { exact: true }).waitFor()
  const day = (await page.locator('.ec-day').first().boundingBox())!.width
  await drag(overnight.event, { x: 20 }, { x: day })
  await expect.poll(() => ask('GET', overnight.path)).toMatchObject({ PlannedStartAt: '2027-03-27T19:00:00.000Z', PlannedDurationMinutes: 14 * 60 })

  await page.route('**/planning', async (route) => {
    await route.fetch()
    await route.abort()
  })
  const reading = page.waitForResponse(/\/planning\?/)
  await dragWithMouse(overnight.event, page.getByText('Стенд', { exact: true }))
  await reading
  await page.getByText('Заказов на календаре: 2', { exact: true }).waitFor()
  expect(await ask('GET', overnight.path)).toMatchObject({ AssignedPostId: stand.Id })
  expect(await overnight.event.textContent()).toContain('Стенд')
  expect(await page.getByRole('alert').count()).toBe(0)
})

it('a calendar that was left open overnight leads to the new day', async () => {
  const page = await openPage()
  await page.clock.setFixedTime('2027-03-26T18:00:00Z')
  await signInOn(page, 'planner')
  await page.getByRole('link', { name: 'Планирование постов' }).first().click()
  await page.getByText('26 марта 2027 г.').waitFor()
  await page.clock.setFixedTime('2027-03-27T06:00:00Z')
  const today = page.getByRole('button', { name: 'Сегодня' })
  await expect
    .poll(async () => {
      await page.mouse.move(0, 0)
      await today.hover({ force: true })
      return today.isEnabled()
    })
    .toBe(true)
  await today.click()
  await page.getByText('27 марта 2027 г.').waitFor()
})

it('the keyboard and the ear learn what has no room on the calendar', async () => {
  const planner = await signIn('planner')
  const showDays = async (open: Locator) => {
    await open.click()
    await planner.getByText(/^Заказов на календаре/).waitFor()
  }
  await showDays(planner.getByRole('link', { name: 'Планирование постов' }).first())
  await showDays(planner.getByRole('button', { name: 'Неделя' }))
  const order = planner.getByRole('main').locator('[data-order]').first()
  await order.waitFor()
  await order.focus()
  const name = await order.textContent()
  // Read aloud, it says when and where, too.
  const [, title] = /^(.+), \d\d\.\d\d, \d\d:\d\d–\d\d:\d\d, (?:Подъёмник|Развал|Шиномонтаж).*$/.exec(name!)!
  await planner.getByRole('tooltip').getByText(title!).waitFor()
  await planner.keyboard.press('Escape')
  expect(await planner.getByRole('tooltip').count()).toBe(0)
})

async function planNewOrder(page: Page, post: string, day: string) {
  const number = await openNewOrder(page)
  await page.getByLabel('Пост', { exact: true }).selectOption(post)
  await page.getByLabel('Начало').fill(`${day}T08:00`)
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
  await drag(event, {}, { y: (await middleOf(row)).y - (await middleOf(event)).y })
}

/** Takes the event at a place of its own, and lets it go so many pixels away. */
async function drag(event: Locator, { x: at }: { x?: number }, by: { x?: number; y?: number }) {
  await event.scrollIntoViewIfNeeded()
  const { mouse } = event.page()
  const middle = await middleOf(event)
  const { y } = middle
  const x = at === undefined ? middle.x : (await event.boundingBox())!.x + at
  await mouse.move(x, y)
  await mouse.down()
  await mouse.move(x + (by.x ?? 0), y + (by.y ?? 0), { steps: 5 })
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
