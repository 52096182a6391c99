/*
 * Checks in which language a visitor gets the public site, and how the ready-made page gives way
 * to the application. The element with the class ready-made stands for the first state, and its
 * removal tells that the application has taken over, so most journeys wait for that before they
 * click or measure. Where the state before matters, holdApp keeps the application's code back
 * until the journey releases it.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { audit } from './audit'
import { deskAndPhone, openPage } from './openPage'
import { signIn } from './signIn'

/** A test browser says that it is one, and counts as a search robot. */
const ordinaryBrowser = 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Safari/537.36'
/**
 * The locale alone isn't enough: with the test browser's own user agent this visitor would count
 * as a robot and be left at the Russian address.
 */
const german = { locale: 'de-DE', timezoneId: 'Europe/Berlin', userAgent: ordinaryBrowser }

const heading = (page: Page) => page.getByRole('heading', { level: 1 })
const languageOf = (page: Page) => page.locator('html').getAttribute('lang')

it('a visitor from abroad reads the site in his own language, from page to page', async () => {
  const page = await openPage(german)
  await page.goto('/pricing/?from=mail#faq')
  // The language is put before the path and the fragment is kept, while the query is dropped:
  // /pricing/?from=mail#faq becomes /de/pricing/#faq.
  await page.waitForURL('**/de/pricing/#faq')
  expect([await languageOf(page), await page.title()]).toEqual(['de', 'Tarife und Preise — Korvalis'])
  // The text is pasted between the brackets of a selector, so "alternate][hreflang=ru" closes the
  // first one and gives link[rel=alternate][hreflang=ru], a link that meets both conditions.
  const addressOf = (relation: string) => page.locator(`link[rel=${relation}]`).getAttribute('href')
  expect(await addressOf('canonical')).toMatch(/\.example\/de\/pricing\/$/)
  expect(await addressOf('alternate][hreflang=ru')).toMatch(/\.example\/pricing\/$/)

  await appHasTakenOver(page)
  await page.getByRole('contentinfo').getByRole('link', { name: 'Impressum' }).click()
  await page.waitForURL('**/de/requisites/')
  await expect.poll(() => page.title()).toMatch(/^Impressum — Korvalis$/)
  // The visit began at a fragment further down, yet the next page has to start at its top.
  expect(await page.evaluate(() => scrollY)).toBe(0)
  await page.getByRole('navigation').getByRole('link', { name: 'Kontakt' }).click()
  // The address changes first, the page once its code has come.
  await expect.poll(() => page.title()).toBe('Kontakt — Korvalis')
  await page.getByRole('combobox', { name: 'Sprache' }).first().selectOption('Русский')
  // Choosing Russian takes the language out of the address. The reload then shows that the choice
  // outweighs the browser's German locale, which redirected the very first visit.
  await page.waitForURL('**/contacts')
  await page.reload()
  expect([await languageOf(page), new URL(page.url()).pathname]).toEqual(['ru', '/contacts'])
})

// Both visitors have the German locale and still stay where they are, one because of the word bot
// in the user agent, the other because of lang=keep in the address.
it.each([
  ['a search robot', { ...german, userAgent: `${ordinaryBrowser} (compatible; bot)` }, '/features/'],
  ['whoever follows a link to just this page', german, '/features/?lang=keep'],
])('%s from abroad reads a page in the language of its address', async (_, options, address) => {
  const page = await openPage(options)
  await page.goto(address)
  await appHasTakenOver(page)
  expect([await languageOf(page), await heading(page).innerText()]).toEqual(['ru', 'Возможности программы для автосервиса'])
  // Staying at an address isn't a choice of language, so none may be remembered for later visits.
  expect(await page.evaluate(() => localStorage.getItem('velkora_lang'))).toBeNull()
})

it.each(['/features/', '/blog/'])('whoever looks through the languages of %s by keyboard changes it only by choosing one', async (address) => {
  const page = await openPage()
  await page.goto(address)
  await appHasTakenOver(page)
  await page.getByRole('combobox', { name: /Язык|Language/ }).first().focus()
  // An arrow, a letter and a jump to the end each move through the list, and Escape leaves it
  // again. None of the three may change the page, which the Russian heading proves afterwards.
  for (const key of ['ArrowDown', 'd', 'End']) {
    await page.keyboard.press(key)
    await page.keyboard.press('Escape')
  }
  await page.getByRole('heading', { name: /^Возможности|^Блог/, level: 1 }).waitFor()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('End')
  await page.keyboard.press('Enter')
  // End goes to the last language of the list, which is Hindi, and only Enter makes it the page's
  // own.
  await expect.poll(() => languageOf(page)).toBe('hi')
})

it('somebody signed in sees his own page at once, and nothing of the landing page before it', async () => {
  const page = await signIn()
  // The route has to be in place before the page is opened, since it catches only requests made
  // after it.
  const startApp = await holdApp(page)
  await page.goto('/', { waitUntil: 'commit' })
  // The ready-made page is awaited as attached, not as visible, because for somebody signed in
  // it's expected to stay hidden. The load state is then reached while the application is still
  // held, so the check below sees just what stands there before it starts.
  await page.locator('.ready-made').waitFor({ state: 'attached' })
  await page.waitForLoadState()
  expect(await heading(page).first().isVisible()).toBe(false)
  startApp()
  await page.getByRole('heading', { name: 'Главная' }).waitFor()
})

it.each(deskAndPhone)('nothing moves under a reader when the application takes over, and everybody can read on, %j', async (device) => {
  const page = await openPage(device)
  const startApp = await holdApp(page)
  await page.goto('/')
  await page.getByRole('heading', { name: 'Как начать работу' }).scrollIntoViewIfNeeded()
  // Fonts that arrive later would move the text and be blamed on the takeover. The empty callback
  // keeps the set of fonts from being sent back as a result.
  await page.evaluate(() => document.fonts.ready.then(() => {}))
  const before = await page.evaluate(listPositions)
  startApp()
  await appHasTakenOver(page)
  expect(await page.evaluate(listPositions)).toEqual(before)
  await audit(heading(page))

  // The route still applies here, but its promise is already fulfilled, so the code comes without
  // delay.
  await page.goto('/ar/')
  await appHasTakenOver(page)
  expect(await page.locator('html').getAttribute('dir')).toBe('rtl')
  await audit(heading(page))
})

it('the site can be read and walked through without scripts', async () => {
  // No application ever takes over in this browser, so waiting for appHasTakenOver would run into
  // its time limit.
  const page = await openPage({ javaScriptEnabled: false })
  await page.goto('/')
  await page.getByRole('banner').getByRole('link', { name: 'Тарифы' }).click()
  expect([await heading(page).isVisible(), await page.title()]).toEqual([true, 'Тарифы и цены — Korvalis'])
})

/**
 * Waiting for "detached" also succeeds at once where no such element exists, so it has to follow a
 * page load that brings the element along.
 */
const appHasTakenOver = (page: Page) => page.locator('.ready-made').waitFor({ state: 'detached' })

/** The application's code arrives when the returned function is called. */
async function holdApp(page: Page) {
  // A promise runs its callback at once, so the variable is set by the time it's returned, which
  // the exclamation mark tells the type checker.
  let arrive!: () => void
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve
  })
  // Requests for the code all wait for the one promise. Until the returned function is called they
  // stay pending, and afterwards they go straight through.
  await page.route('**/assets/App-*.js', async (route) => {
    await arrival
    await route.continue()
  })
  return arrive
}

/** Runs in the browser. */
const listPositions = () => Array.from(document.querySelectorAll('h1, h2, h3, p, li, figure, a'), (element) => Math.round(element.getBoundingClientRect().top))
