import { mkdir } from 'node:fs/promises'
import path from 'node:path'
import { chromium } from 'playwright-core'
import sharp from 'sharp'
import { tsImport } from 'tsx/esm/api'
import { composeDevices, drawIcons } from './composePictures.mjs'
import { findChromium } from './findChromium.mjs'
import { pictures } from './pictures.mjs'
import { root } from './run.mjs'

// Takes the pictures of screens anew that the website shows, from the sample shop: all of them, or those whose names hold
// the given word, as in "npm run pictures warehouse".
const [, , word = ''] = process.argv
/** A larger part of the window would be scaled down until nobody can read it. */
const widthInArticle = 840
/** A window of this width has exactly that much room beside its menu. */
const roomForCut = 1124
/** Where it is between four and five in the afternoon now: early in the morning, all orders of the day are new. */
const hoursWest = ((new Date().getUTCHours() + 20) % 24) - 12
const timeZone = `Etc/GMT${hoursWest < 0 ? '' : '+'}${hoursWest}`
const isWanted = (/** @type {string} */ name) => name.includes(word)

const { startSampleShop } = await tsImport('../server/testing/startSampleShop.ts', import.meta.url)
const shop = await startSampleShop('pictures', timeZone)
const browser = await chromium.launch({ executablePath: await findChromium() })
const context = await browser.newContext({ baseURL: shop.address, locale: 'ru-RU', timezoneId: timeZone })
const places = await signIn()

for (const { file, address, prepare, part, cutWidth, width = part ? roomForCut : 1440, height = 900 } of pictures.filter((picture) => isWanted(picture.file))) {
  const picture = sharp(await photograph(address(places), { width, height }, prepare, part, cutWidth))
  const isForGuide = file.startsWith('docs/')
  const place = `public/${file}.${isForGuide ? 'png' : 'webp'}`
  await mkdir(path.join(root, path.dirname(place)), { recursive: true })
  await (isForGuide ? picture.png({ palette: true, effort: 10 }) : picture.webp({ quality: 82, effort: 6 })).toFile(path.join(root, place))
  console.log(place)
}
if (isWanted('devices')) {
  await composeDevices(browser, {
    laptop: await photograph(`${places.order}?tab=services`, { width: 1440, height: 900 }),
    tablet: await photograph(`${places.account}/cashdesk`, { width: 1024, height: 720 }),
    phone: await photograph('/', { width: 390, height: 780 }),
  })
  console.log('public/mockup-devices.webp and its copies, public/og-image.jpg')
}
if (isWanted('icons')) await drawIcons()
await Promise.all([browser.close(), shop.stop()])

/** Signs in as the shop's administrator, and finds what the pictures show. */
async function signIn() {
  const page = await context.newPage()
  const { email, password } = shop.administrator
  await page.goto('/login')
  await page.getByLabel('Email').fill(email)
  await page.getByLabel('Пароль', { exact: true }).fill(password)
  const reply = page.waitForResponse('**/api/auth/login')
  await page.getByRole('button', { name: 'Войти' }).click()
  const { Content: user } = await (await reply).json()
  await page.getByRole('heading', { name: 'Главная' }).waitFor()

  const account = `/accounts/${user.AccountId}`
  async function findOrder(/** @type {string} */ text) {
    const search = new URLSearchParams({ search: text, status: 'active', sort: 'UpdatedAt', dir: 'desc', skip: '0', take: '50' })
    const found = await page.request.get(`/api${account}/auto-service-orders?${search}`, { headers: { authorization: `Bearer ${user.AccessToken}` } })
    const { Content: orders } = await found.json()
    const order = orders.find((/** @type {{ Status: number }} */ { Status }) => Status > 0) ?? orders[0]
    return `${account}/orders/${order.Id}/edit`
  }
  // A whole service visit: several works and parts.
  const order = await findOrder('воздушный фильтр')
  const findings = await findOrder('стойки стабилизатора')
  await page.close()
  return { account, order, findings }
}

/**
 * @param {string} address
 * @param {{ width: number, height: number }} viewport
 * @param {import('./pictures.mjs').Picture['prepare']} [prepare]
 * @param {import('./pictures.mjs').Picture['part']} [part]
 * @param {number} [cutWidth]
 */
async function photograph(address, viewport, prepare, part, cutWidth) {
  const page = await context.newPage()
  await page.setViewportSize(viewport)
  await page.goto(address)
  await settle(page)
  if (prepare) {
    await prepare(page)
    await settle(page)
  }
  await page.evaluate(showRussianDates)
  const clip = part && (await cutAround(part(page), viewport, cutWidth))
  const picture = await page.screenshot({ animations: 'disabled', caret: 'hide', clip })
  await page.close()
  return picture
}

/**
 * A cut of the window that begins with the given part, and has a little air around it. A dialog stands in its middle.
 * @param {import('playwright-core').Locator} part
 * @param {{ width: number, height: number }} viewport
 */
async function cutAround(part, viewport, width = widthInArticle) {
  const cut = { width, height: Math.round(width * 0.625) }
  await part.scrollIntoViewIfNeeded()
  const box = (await part.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  const isDialog = await part.evaluate((element) => element.matches('dialog'))
  const x = isDialog ? box.x - (cut.width - box.width) / 2 : box.x - 16
  const y = isDialog ? box.y - (cut.height - box.height) / 2 : box.y - 16
  return { x: Math.max(0, Math.min(x, viewport.width - cut.width)), y: Math.max(0, Math.min(y, viewport.height - cut.height)), ...cut }
}

/** @param {import('playwright-core').Page} page */
async function settle(page) {
  await page.waitForLoadState('networkidle')
  await page.waitForFunction(() => [...document.querySelectorAll('.animate-pulse')].every((bar) => !bar.checkVisibility()))
  await page.evaluate(async () => {
    await document.fonts.ready
  })
}

/** Date fields speak the browser's own language, and Chromium mostly comes with English alone. */
function showRussianDates() {
  for (const field of document.querySelectorAll('input')) {
    if (!field.type.startsWith('date')) continue
    const [day = '', time] = field.value.split('T')
    field.type = 'text'
    field.placeholder = 'дд.мм.гггг'
    field.value = [day.split('-').reverse().join('.'), time].filter(Boolean).join(', ')
  }
}
