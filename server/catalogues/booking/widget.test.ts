/*
 * Drives the booking widget in a real Chromium, on a page of another origin, and checks what the
 * visitor sees and what reaches the database. One server on a free port and one browser serve all
 * the tests, while each test gets a new account and an empty table of attempts. A test opens the
 * shop's page, opens the form, then fills and sends it, and reads the outcome from the dialog's
 * alert or status. The dialog stays open after a refusal, so later steps of a test build on what
 * earlier ones typed.
 */
import { eq, sql } from 'drizzle-orm'
import { type Browser, chromium, type Page, type Route } from 'playwright-core'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { gzipSync } from 'node:zlib'
import { Module } from '../../../records/modules'
import { db } from '../../core/database'
import { settings } from '../../core/settings'
import { routes } from '../../routes'
import { makeAccount } from '../../sample/builders/operator'
import { createServer } from '../../service/createServer'
import { findFreePort } from '../../service/findFreePort'
import { bookingRequests } from '../../tables/catalogues'
import { attempts } from '../../tables/core'
import { accountModules } from '../../tables/operator'
import { useStandIn } from '../../testing/standIn'
import { startRelay } from '../../testing/startRelay'
import { useTestServer } from '../../testing/testServer'
import { serveWidget } from './serveWidget'

useTestServer()
/** The website of the shop: another origin, whose own styles would spoil any form. */
const website = useStandIn()

/**
 * 10:00 on the day after the visitor's own today. The page's clock stands at 21:30 UTC on 31
 * January, which is 00:30 on 1 February in Moscow, so tomorrow is the 2nd; reckoned in UTC it
 * would be the 1st.
 */
const TOMORROW = '2027-02-02T10:00'
let service: string
let browser: Browser
let accountId: string

beforeAll(async () => {
  const port = await findFreePort()
  service = `http://127.0.0.1:${port}`
  Object.assign(settings, { publicOrigin: service, mirrorOrigins: [`http://localhost:${port}`] })
  const server = createServer(routes)
  serveWidget(server)
  await server.listen({ port })
  browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  // Vitest runs a function returned from beforeAll as the teardown.
  return () => server.close()
})
afterAll(() => browser.close())

beforeEach(async () => {
  // Attempts outlive a test and count towards the limit on frequent requests, so leftovers would
  // make a later test meet that refusal early.
  await db.delete(attempts)
  accountId = (await makeAccount(db)).accountId
})

/** Opens the shop's website late in the evening of 31 January, when it is the next day in Moscow already. */
async function openWebsite({ script = `${service}/widget/booking.js`, data = `data-account="${accountId}"`, dir = 'ltr' } = {}) {
  // The inline script notes the window's properties before the widget runs, because a deferred
  // script waits until the document is parsed. The defaults above are evaluated at each call, so
  // they pick up the account of the current test.
  website.answer = () => ({
    body: `<!doctype html><html dir="${dir}"><style>
        * { width: 3px !important; position: static !important; background: none !important; text-transform: uppercase }
        button, input { display: none !important; opacity: 0.1 !important }
      </style>
      <script>const known = Object.getOwnPropertyNames(window)</script>
      <script src="${script}" ${data} defer></script>
      <h1>Гараж на Лесной</h1><div id="velkora-booking-root"></div><p>Ждём вас</p>`,
  })
  const page = await browser.newPage({ timezoneId: 'Europe/Moscow', locale: 'ru-RU' })
  // Set before the page loads, so that the widget never sees the real date. Only the date stands
  // still; timers go on running.
  await page.clock.setFixedTime('2027-01-31T21:30:00Z')
  await page.goto(website.address)
  return page
}

const openForm = (page: Page) => page.getByRole('button', { name: 'Записаться на сервис' }).click()

/**
 * The blanks around the service and the phone are deliberate: the stored request must come without
 * them. The date is absent because the form fills it in itself.
 */
const complete = { 'Нужная услуга *': 'Замена масла ', 'Ваше имя *': 'Глеб', 'Телефон *': ' +7 (900) 555-01-02' }

/**
 * Fills only the fields it is given and leaves the others as they are, so an empty object means
 * pressing the button once more.
 */
async function send(page: Page, fields: Record<string, string> = complete) {
  for (const [label, text] of Object.entries(fields)) await page.getByLabel(label).fill(text)
  await page.getByRole('button', { name: 'Отправить заявку' }).click()
}

test('a visitor books from the website of the shop, which stays as it was', async () => {
  const page = await openWebsite()
  // The snapshot has to wait for the button; taken earlier, it could lack what the script adds on
  // loading, and the comparison at the end would fail.
  await page.getByRole('button', { name: 'Записаться на сервис' }).waitFor()
  const before = await page.content()
  // A top-level const can be reached by name but is no property of window, so "known" does not
  // show up in its own comparison.
  expect(await page.evaluate('Object.getOwnPropertyNames(window).filter((name) => !known.includes(name))')).toEqual([])

  await openForm(page)
  expect(await page.getByLabel('Желаемая дата и время *').inputValue()).toBe(TOMORROW)
  await page.getByLabel('Автомобиль').fill('  ')
  // The Arabic-Indic digits spell 900 and 555, and the row below must hold them as ordinary ones.
  // The vehicle of two blanks must likewise be stored as null.
  await send(page, { ...complete, 'Телефон *': ' +7 (٩٠٠) ٥٥٥-01-02' })
  await page.getByText('Мы приняли заявку').waitFor()
  await page.getByRole('button', { name: 'Закрыть' }).click()
  expect(await page.content()).toBe(before)

  const [request] = await db.select().from(bookingRequests).where(eq(bookingRequests.AccountId, accountId))
  // 10:00 in Moscow, three hours ahead of UTC, is stored as 07:00Z.
  expect(request).toMatchObject({
    Status: 0,
    ServiceName: 'Замена масла',
    DesiredAt: '2027-02-02T07:00:00.000Z',
    VehicleInfo: null,
    ClientName: 'Глеб',
    ClientPhone: '+7 (900) 555-01-02',
  })
})

test('a visit whose confirmation is lost is booked once, and the next one like it too', async () => {
  const relay = await startRelay(service)
  const page = await openWebsite({ script: `${relay.address}/widget/booking.js` })
  await openForm(page)
  relay.loses = (request) => request.startsWith('POST')
  await send(page)
  await page.getByText('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.').waitFor()
  relay.loses = () => false
  // Nothing is typed again, so this repeats the request whose answer went missing. One row after
  // both tries shows that a retry is not taken for a second visit.
  await send(page, {})
  await page.getByText('Спасибо!').waitFor()
  expect(await countVisits()).toBe(1)

  await page.getByRole('button', { name: 'Закрыть' }).click()
  // The same details from a newly opened dialog are a new visit: equal content alone must not make
  // a request a duplicate.
  await openForm(page)
  await send(page)
  await page.getByText('Спасибо!').waitFor()
  expect(await countVisits()).toBe(2)
  relay.stop()
})

const countVisits = () => db.$count(bookingRequests, eq(bookingRequests.AccountId, accountId))

test('he can read every refusal there, and what he typed stays', async () => {
  const page = await openWebsite()
  await openForm(page)
  const error = page.getByRole('alert')
  // Polls, because the answer comes over the network and the alert may still show the previous
  // refusal.
  const expectRefusal = (text: string) => vi.waitFor(async () => expect(await error.textContent()).toBe(text))

  // The field itself takes no more than the service keeps.
  await page.getByLabel('Автомобиль').evaluate((field) => field.removeAttribute('maxlength'))
  // 20,000 characters here and 1,000,000 in the next send; both must end in the same readable
  // text, however the service turns them down.
  await send(page, { ...complete, 'Автомобиль': 'Kia '.repeat(5000) })
  await expectRefusal('Некорректный запрос')
  await send(page, { 'Автомобиль': 'Kia '.repeat(250_000) })
  await expectRefusal('Некорректный запрос')

  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  // With its table renamed, the service fails while storing the request. The name has to be
  // restored before anything else uses the table, and the console is muted because the failure is
  // expected to be logged.
  await db.execute(sql`alter table "BookingRequest" rename to "Lost"`)
  await send(page, { 'Автомобиль': 'Kia Rio' })
  await expectRefusal('Ошибка сервера. Попробуйте ещё раз.')
  await db.execute(sql`alter table "Lost" rename to "BookingRequest"`)
  expect(log).toHaveBeenCalled()
  log.mockRestore()

  await db.update(accountModules).set({ IsSwitchedOff: true }).where(eq(accountModules.Module, Module.Booking))
  // Four sends are told that the shop is unknown and the fifth that there were too many. With the
  // three sends above, that fifth one is the eighth of this test.
  for (const text of [...Array<string>(4).fill('Автосервис не найден'), 'Слишком много заявок за короткое время. Попробуйте позже.']) {
    await send(page, {})
    await expectRefusal(text)
  }
  expect(await page.getByLabel('Ваше имя *').inputValue()).toBe('Глеб')
})

test('nothing is sent before the fields hold what the shop needs', async () => {
  const page = await openWebsite()
  await openForm(page)
  // The cases build on each other, since a field keeps its text until a later case changes it.
  // Together they fix the order of the checks: service, presence of a date, name, phone, and last
  // whether the date is plausible. The year 0027 typed in the third case is therefore reported
  // only in the sixth, once the phone is right. The refused phones have 1, 9 and 17 digits, though
  // the first is not reached, as the service is still missing.
  const cases: [fields: Record<string, string>, text: string][] = [
    [{ 'Телефон *': '1' }, 'Укажите услугу'],
    [{ 'Нужная услуга *': 'ТО', 'Желаемая дата и время *': '' }, 'Укажите желаемую дату'],
    [{ 'Желаемая дата и время *': '0027-02-02T10:00', 'Ваше имя *': '  ' }, 'Укажите ваше имя'],
    [{ 'Ваше имя *': 'Глеб', 'Телефон *': '(900) 555-01-0' }, 'Укажите корректный телефон'],
    [{ 'Телефон *': '+7 900 555 01 02, 900555' }, 'Укажите корректный телефон'],
    [{ 'Телефон *': '+7 900 555 01 02' }, 'Неверная дата'],
    [{ 'Желаемая дата и время *': '2207-02-02T10:00' }, 'Неверная дата'],
  ]
  for (const [fields, text] of cases) {
    await send(page, fields)
    expect(await page.getByRole('alert').textContent()).toBe(text)
  }
  // The table was emptied before the test, so zero means that none of the seven sends was counted
  // by the service.
  expect(await db.$count(attempts)).toBe(0)
})

test('a dialog that was closed is forgotten, and a text marked to its edge leaves it open', async () => {
  const page = await openWebsite()
  const dialog = page.getByRole('dialog')
  // The second click must not open a second dialog, which the count below would reveal.
  await page.getByRole('button', { name: 'Записаться на сервис' }).dblclick()
  await page.getByLabel('Нужная услуга *').fill('ТО')
  await page.getByLabel('Нужная услуга *').hover()
  // Pressing inside the field and releasing outside makes the browser send the click to a common
  // ancestor of both places. That can look like a click beside the form, yet it must not close the
  // dialog; a real click at the same point, further down, must.
  await page.mouse.down()
  await page.mouse.move(5, 5)
  await page.mouse.up()
  expect(await dialog.count()).toBe(1)
  await page.mouse.click(5, 5)
  expect(await dialog.count()).toBe(0)
  await openForm(page)
  expect(await page.getByLabel('Нужная услуга *').inputValue()).toBe('')
})

test('whoever goes by keyboard and ear stays in the dialog and hears its thanks, also on a website written from right to left', async () => {
  const page = await openWebsite({ dir: 'rtl' })
  await openForm(page)
  // In a layout running from right to left the label would stand to the right of the cross.
  const [label, cross] = await Promise.all([page.getByText('Нужная услуга *'), page.getByRole('button', { name: 'Закрыть' })].map((each) => each.boundingBox()))
  expect(label!.x).toBeLessThan(cross!.x)
  expect(await page.getByText('Нужная услуга *').evaluate((text) => getComputedStyle(text).direction)).toBe('ltr')

  // One Escape leaves even an untouched form open; the steps below need the dialog still there.
  await page.getByLabel('Нужная услуга *').press('Escape')
  for (let steps = 0; steps < 20; steps++) {
    await page.keyboard.press('Tab')
    expect(await page.evaluate(() => document.activeElement!.textContent)).not.toBe('Записаться на сервис')
  }
  await send(page)
  await page.getByRole('status').getByText('Мы приняли заявку').waitFor()
  // Enter without a click shows that the focus already lies on something that closes the thanks.
  // Afterwards it must return to the button that opened the dialog.
  await page.keyboard.press('Enter')
  expect(await page.evaluate(() => document.activeElement!.textContent)).toBe('Записаться на сервис')
})

test('Escape takes along nothing of what was typed, whatever happens to it meanwhile, nor does a press of "back" on a phone', async () => {
  const page = await openWebsite()
  const requests: Route[] = []
  // The routes are kept and not answered, so a request hangs until the test aborts it. That holds
  // the form in its sending state for as long as needed.
  await page.route('**/booking-requests', (route) => void requests.push(route))
  const escape = async () => {
    // One press is not enough of a test: Chromium lets a page hold back the closing of a dialog
    // once, but a further Escape without another user action in between can close it regardless.
    for (let presses = 0; presses < 3; presses++) await page.keyboard.press('Escape')
    expect(await page.getByLabel('Ваше имя *').inputValue()).toBe('Глеб')
  }
  await openForm(page)
  await send(page)
  await page.getByText('Отправляем...').waitFor()
  await escape()
  // Enter during the sending must not send a second request.
  await page.keyboard.press('Enter')
  expect(requests).toHaveLength(1)

  await requests[0]!.abort()
  await page.getByText('Нет связи с сервером').waitFor()
  await escape()
  // The next try is one key away.
  await page.keyboard.press('Enter')
  await vi.waitFor(() => expect(requests).toHaveLength(2))
  await requests[1]!.abort()

  // A click on plain text takes the focus out of the fields, so Escape is now pressed from
  // elsewhere in the dialog.
  await page.getByText('Оставьте заявку').click()
  await escape()
  // Asks the dialog to close the way the platform does, as the "back" of a phone would, with a
  // cancel event that the page may refuse.
  await page.getByRole('dialog').evaluate((dialog: HTMLDialogElement) => dialog.requestClose())
  await escape()
})

test('a script from an address that redirects asks the service itself', async () => {
  // The browser lowercases the host to localhost, which is the mirror, so the script's address as
  // written differs from the public origin in both name and case.
  const page = await openWebsite({ script: `${service.replace('127.0.0.1', 'LOCALHOST')}/widget/booking.js` })
  await openForm(page)
  // Listening starts before the send, or the request could pass unnoticed.
  const asked = page.waitForRequest((request) => request.method() === 'POST')
  await send(page)
  expect((await asked).url()).toBe(`${service}/api/public/accounts/${accountId}/booking-requests`)
  await page.getByText('Спасибо!').waitFor()
})

test('it fits the narrowest phone, whatever rules the website has', async () => {
  const page = await openWebsite()
  await page.setViewportSize({ width: 320, height: 640 })
  await openForm(page)
  const box = (await page.locator('dialog > div').boundingBox())!
  // 320 pixels less a margin of 16 on either side leave 288. With the inner 24 taken off, no field
  // may reach beyond 280.
  expect(box).toMatchObject({ x: 16, width: 288 })
  for (const field of await page.locator('dialog input').all()) {
    const { x, width } = (await field.boundingBox())!
    expect(x + width).toBeLessThanOrEqual(box.x + box.width - 24)
  }
  // Above the keyboard, too, whose "Enter" has sent the form.
  await page.setViewportSize({ width: 320, height: 300 })
  // The service is still empty, so Enter brings up the alert, which has to lie within the 300
  // pixels that are left.
  await page.getByLabel('Нужная услуга *').press('Enter')
  const { y, height } = (await page.getByRole('alert').boundingBox())!
  expect(y + height).toBeLessThan(300)
  // The callback runs in the browser and cannot see this function's variables, so the property's
  // name is handed over as an argument.
  const look = (name: string) => page.locator('dialog > div').evaluate((element, property) => getComputedStyle(element).getPropertyValue(property), name)
  expect([await look('background-color'), await look('position')]).toEqual(['rgb(255, 255, 255)', 'relative'])
})

test('it is small, and without an account says what is missing', async () => {
  // Fetch has already undone any compression of the response, so the text is compressed again here
  // to measure it.
  expect(gzipSync(await (await fetch(`${service}/widget/booking.js`)).text()).length).toBeLessThan(5500)
  const page = await browser.newPage()
  // Waits from before the page is opened, because the warning appears while it loads.
  const warning = page.waitForEvent('console')
  website.answer = () => ({ body: `<!doctype html><script src="${service}/widget/booking.js"></script>` })
  await page.goto(website.address)
  expect((await warning).text()).toBe('[velkora-booking] пропущен атрибут data-account на <script>')
  expect(await page.getByRole('button').count()).toBe(0)
})
