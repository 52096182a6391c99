import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { openPage } from './openPage'
import { signIn, signInOn } from './signIn'

it('code and data travel compressed', async () => {
  const page = await signIn()
  const encodings = new Map<string, string | undefined>()
  page.on('response', (reply) => encodings.set(new URL(reply.url()).pathname, reply.headers()['content-encoding']))
  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await page.reload()
  await page.getByRole('button', { name: 'Удалить заказ' }).first().waitFor()

  const uncompressed = [...encodings].filter(([address, encoding]) => /\.(js|css)$|auto-service-orders$/.test(address) && !encoding)
  expect(uncompressed).toEqual([])
  expect(encodings.size).toBeGreaterThan(5)
})

it.each(['App', 'LoginPage'])('a page whose code (%s) is out of reach says so, and is there at the next try', async (part) => {
  const page = await openPage()
  await page.route(`**/assets/${part}-*.js`, (route) => route.abort())
  await page.goto('/login')
  await page.getByText('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.').waitFor()
  await page.unrouteAll()
  await page.getByRole('button', { name: 'Повторить' }).click()
  await page.getByRole('heading', { name: 'Вход в систему' }).waitFor()
})

it.each(['presses its entry again', 'comes back to it'])('a section whose code was out of reach opens, with its styles, when one %s', async (way) => {
  const page = await signIn()
  const openSection = (name: string) => page.getByRole('link', { name, exact: true }).first().click()
  await page.route('**/assets/PlanningPage-*', (route) => route.abort())
  await openSection('Планирование постов')
  await page.getByText('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.').waitFor()
  await page.unrouteAll()

  if (way === 'comes back to it') {
    await openSection('Главная')
    await page.getByRole('heading', { name: 'Главная' }).waitFor()
  }
  await openSection('Планирование постов')
  expect(await page.locator('.ec-toolbar').evaluate((toolbar) => getComputedStyle(toolbar).display)).toBe('flex')
})

it('the code of all that one may open comes by itself, but not where data are to be saved', async () => {
  const askedFor = (page: Page) => {
    const screens: string[] = []
    page.on('request', (request) => void screens.push(...(/\w+Page(?=-[^/]*\.js$)/.exec(request.url()) ?? [])))
    return screens
  }
  const [page, savingPage] = await Promise.all([openPage(), openPage()])
  await savingPage.addInitScript(() => Object.defineProperty(navigator, 'connection', { value: { saveData: true } }))
  const [screens, savingScreens] = [askedFor(page), askedFor(savingPage)]
  await signInOn(savingPage, 'cashier')
  await signInOn(page, 'cashier')

  await expect.poll(() => screens, { timeout: 20_000 }).toContain('SettingsPage')
  const cameByThemselves = screens.filter((screen) => !savingScreens.includes(screen))
  expect(cameByThemselves.toSorted()).toEqual(['AccountPage', 'CashDeskPage', 'CashReportPage', 'MyDevTasksPage', 'SettingsPage', 'SupportPage'])
})

it('without JavaScript the application says what it needs, and leads to the website, which can be read', async () => {
  const page = await openPage({ javaScriptEnabled: false })
  await page.goto('/login')
  await page.locator('noscript').getByRole('link').click()
  await page.getByRole('heading', { level: 1 }).waitFor()
  expect(await page.locator('noscript').innerText()).not.toContain('не работает')
})
