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
const isWanted = (/** @type {string} */ name) => name.includes(word)

const { startSampleShop } = await tsImport('../server/testing/startSampleShop.ts', import.meta.url)
const shop = await startSampleShop('pictures')
const browser = await chromium.launch({ executablePath: await findChromium() })
const context = await browser.newContext({ baseURL: shop.address, locale: 'ru-RU', timezoneId: 'Europe/Moscow' })
const places = await signIn()

for (const { file, address, prepare } of pictures.filter((picture) => isWanted(picture.file))) {
  const picture = await photograph(address(places), { width: 1440, height: 900 }, prepare)
  const place = path.join(root, 'public', `${file}.webp`)
  await mkdir(path.dirname(place), { recursive: true })
  await sharp(picture).webp({ quality: 82, effort: 6 }).toFile(place)
  console.log(`public/${file}.webp`)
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
  // A whole service visit: several works and parts.
  const search = new URLSearchParams({ search: 'воздушный фильтр', status: 'active', sort: 'UpdatedAt', dir: 'desc', skip: '0', take: '50' })
  const found = await page.request.get(`/api${account}/auto-service-orders?${search}`, { headers: { authorization: `Bearer ${user.AccessToken}` } })
  const { Content: orders } = await found.json()
  await page.close()
  const order = orders.find((/** @type {{ Status: number }} */ { Status }) => Status > 0) ?? orders[0]
  return { account, order: `${account}/orders/${order.Id}/edit` }
}

/**
 * @param {string} address
 * @param {{ width: number, height: number }} viewport
 * @param {import('./pictures.mjs').Picture['prepare']} [prepare]
 */
async function photograph(address, viewport, prepare) {
  const page = await context.newPage()
  await page.setViewportSize(viewport)
  await page.goto(address)
  await settle(page)
  if (prepare) {
    await prepare(page)
    await settle(page)
  }
  const picture = await page.screenshot({ animations: 'disabled', caret: 'hide' })
  await page.close()
  return picture
}

/** @param {import('playwright-core').Page} page */
async function settle(page) {
  await page.waitForLoadState('networkidle')
  await page.waitForFunction(() => [...document.querySelectorAll('.animate-pulse')].every((bar) => !bar.checkVisibility()))
  await page.evaluate(async () => {
    await document.fonts.ready
  })
}
