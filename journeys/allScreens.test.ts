import type { BrowserContextOptions, Page, Route } from 'playwright-core'
import { expect, it } from 'vitest'
import type { UserProfile } from '../records/identity'
import { languageRegistry } from '../records/languages'
import { withLanguagePrefix } from '../src/i18n/languages'
import { screens } from '../src/screens'
import { operator } from '../src/site/operator'
import { sitePages } from '../src/site/sitePages'
import { deskAndPhone, openPage, phone } from './openPage'
import { readScreen, type ScreenReading } from './readScreen'
import { settle } from './settle'
import { signInOn } from './signIn'
import { textsOf } from './textsOf'

/** The longest words, and the other direction. */
const languages = ['de', 'ar']

const orderTabs = ['inspection', 'defects', 'diagnostic', 'services', 'parts', 'deposits', 'documents', 'history']
const settingsTabs = ['modules', 'telegram', 'notifications', 'theme', 'language', 'password']
const guestPages = ['/login', '/register', '/forgot-password', '/confirm-email']

/** Russian in every language: names, and examples for Russian documents. */
const russianAnywhere = `${JSON.stringify([languageRegistry, operator])} Общество с ограниченной ответственностью «Ромашка» Иванова Петра Владимировича`

/** What the back end has answered, so that every language shows the same records while other journeys go on changing them. */
type Replies = Map<string, Promise<{ status: number; contentType?: string; body: Buffer }>>

it.each(deskAndPhone)('German and Arabic fit wherever Russian does, $viewport.width pixels wide', async (device) => {
  const replies: Replies = new Map()
  const [russian, ...others] = await Promise.all(['ru', ...languages].map((code) => readEverything(code, device, replies)))
  const bodies = await Promise.all(replies.values())
  const records = bodies.map(({ body }) => body.toString()).join(' ')
  const known = new Set(russianWords(russianAnywhere + records))

  const faults = others.flatMap((readings, at) =>
    [...readings].flatMap(([address, { faults: found, texts }]) => [
      ...Object.entries(found)
        .filter(([place, text]) => !isRussianFault(russian!.get(address)!, place, text) && !isLongRecord(records, place, text) && !(device === phone && isHeaderLine(place)))
        .map(([place, text]) => `${languages[at]} ${address} ${place}: ${text}`),
      ...texts.filter((text) => russianWords(text).some((word) => !known.has(word))).map((text) => `${languages[at]} ${address} is Russian: ${text}`),
    ]),
  )
  expect([...new Set(faults)]).toEqual([])
})

/** A long record is shortened anyway, a word earlier or later. */
const isRussianFault = ({ faults, texts }: ScreenReading, place: string, text: string) =>
  place in faults || (place.startsWith('shortened') && texts.includes(text))

/** The same in every language, though which rows of a long list are drawn is a matter of the moment. */
const isLongRecord = (records: string, place: string, text: string) => /^(shortened|broken) /.test(place) && records.includes(text)

/** On phones the header keeps its two lines, whatever the language. */
const isHeaderLine = (place: string) => /^cut .*>header\d+>div0>/.test(place)

const russianWords = (text: string) => text.replaceAll('\u00AD', '').toLowerCase().match(/[а-яё]{2,}/g) ?? []

/** Goes through the pages for guests, the shop's screens and those of the service's operator. */
async function readEverything(code: string, device: BrowserContextOptions, replies: Replies) {
  const readings = new Map<string, ScreenReading>()
  const say = textsOf(code)
  const page = await openPage({ ...device, locale: code })
  async function read(title: string) {
    await settle(page)
    // Wherever something couldn't be loaded or drawn.
    expect(await page.getByRole('button', { name: say('Повторить'), exact: true }).count(), `${title} in ${code} is an error`).toBe(0)
    readings.set(title, await readScreen(page))
    if (device === phone) readings.set(`${title} in the largest type`, await readLargest(page))
  }
  for (const address of [...sitePages.map(({ path }) => path), ...guestPages]) {
    await page.goto(sitePages.some(({ path }) => path === address) ? withLanguagePrefix(address, code) : address)
    await read(`${address} for guests`)
  }
  for (const who of ['administrator', 'operator'] as const) {
    const signedIn = page.waitForResponse('**/api/auth/login')
    await signInOn(page, who, { say })
    const { Content: user } = (await (await signedIn).json()) as { Content: UserProfile }
    await page.route(/\/api\/(?!auth\/)/, (route) => shareReply(route, replies))
    for (const address of await findAddresses(page, user)) {
      await openInside(page, address)
      await read(address)
    }
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    await page.context().clearCookies()
    await page.evaluate(() => localStorage.clear())
  }
  return readings
}

/** Where words have the least room: on a small phone, in the largest type. */
async function readLargest(page: Page) {
  const setTextSize = (size: string) => page.evaluate((chosen) => void (document.documentElement.dataset.textSize = chosen), size)
  await page.setViewportSize({ width: 360, height: 740 })
  await setTextSize('xlarge')
  await settle(page)
  const reading = await readScreen(page)
  await setTextSize('default')
  await page.setViewportSize(phone.viewport)
  return reading
}

/** As a link does, without loading the application anew. */
async function openInside(page: Page, address: string) {
  await page.evaluate((target) => {
    // Every path has a "main" of its own. Until its code is there, the former screen stays.
    if (new URL(target, location.href).pathname !== location.pathname) document.querySelector('main')!.title = 'former'
    // An entry of its own in the history: else the list would take over the filters of the one before.
    history.pushState({ key: target }, '', target)
    dispatchEvent(new PopStateEvent('popstate'))
  }, address)
  await page.locator('main:not([title])').waitFor()
}

async function shareReply(route: Route, replies: Replies) {
  const request = route.request()
  if (request.method() !== 'GET') return route.fulfill({ status: 204 })
  const address = request.url()
  const fetchReply = async () => {
    const reply = await route.fetch()
    return { status: reply.status(), contentType: reply.headers()['content-type'], body: await reply.body() }
  }
  if (!replies.has(address)) replies.set(address, fetchReply())
  await route.fulfill(await replies.get(address)!)
}

/** The shop's screens for its administrator, the others for the operator; each with a record and with all its tabs. */
async function findAddresses(page: Page, { Role, AccountId, AccessToken }: UserProfile): Promise<string[]> {
  const findId = async (path: string, at = 0) => {
    // From the page, whose replies are shared: another journey may put a record before it meanwhile.
    const ask = async ([address, token]: string[]) => (await fetch(`/api/${address}`, { headers: { authorization: `Bearer ${token}` } })).json()
    const { Content } = (await page.evaluate(ask, [path, AccessToken!])) as { Content: { Id: string }[] }
    return Content.at(at)!.Id
  }
  const isOperator = Role === 'SuperAdmin'
  const shop = `accounts/${AccountId}`
  const ids: Record<string, string> = isOperator
    ? // The oldest task: another journey adds one with scripts in it, which the content policy reports.
      { '/accounts/:id': await findId('accounts'), '/dev-tasks/:id': await findId('dev-tasks', -1) }
    : {
        ':accountId': AccountId!,
        // An order with works and parts.
        ':orderId': await findId(`${shop}/auto-service-orders?search=${encodeURIComponent('воздушный фильтр')}&status=active&sort=UpdatedAt&dir=desc&skip=0&take=1`),
        ':clientId': await findId(`${shop}/auto-service-clients?search=${encodeURIComponent('Приборсервис')}&skip=0&take=1`),
        ':masterId': await findId(`${shop}/auto-service-masters`),
        ':userId': await findId('users'),
        ':roleId': await findId(`${shop}/roles`),
        ':positionId': await findId('positions'),
      }
  return screens
    .filter(({ operatorOnly = false }) => operatorOnly === isOperator)
    .map(({ path }) => Object.entries(ids).reduce((address, [name, id]) => address.replace(name, name.startsWith('/') ? name.replace(':id', id) : id), path))
    .flatMap((address) => [address, ...tabsOf(address).map((tab) => `${address}?tab=${tab}`)])
}

function tabsOf(address: string): string[] {
  if (address === '/settings') return settingsTabs
  return /\/orders\/[^/]+\/edit$/.test(address) ? orderTabs : []
}
