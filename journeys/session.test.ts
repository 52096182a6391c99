import type { BrowserContext, Page } from 'playwright-core'
import { expect, inject, it } from 'vitest'
import { openNewOrder } from './openNewOrder'
import { openPage, phone } from './openPage'
import { signIn, signInOn } from './signIn'

it('a sign-in outlives its access token in every tab, with all that was typed, and ends in all of them at once', async () => {
  const page = await signIn()
  const expiredTabs = await trackExpiredTabs(page.context())
  const otherTab = await page.context().newPage()
  await otherTab.goto('/')
  await otherTab.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await otherTab.getByRole('button', { name: 'Удалить заказ' }).first().waitFor()

  await page.bringToFront()
  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await page.getByRole('row', { name: 'Физ. лицо' }).getByRole('link').first().click()
  const patronymic = page.getByLabel('Отчество')
  await patronymic.fill('Святославович')

  expiredTabs.add(page).add(otherTab)
  await Promise.all([
    isRenewed(page),
    isRenewed(otherTab),
    page.getByRole('button', { name: 'Автомобили' }).click(),
    otherTab.getByRole('button', { name: 'Выполняется', exact: true }).press('Enter'),
  ])
  await page.getByRole('button', { name: 'Основное' }).click()
  expect(await patronymic.inputValue()).toBe('Святославович')

  expiredTabs.add(page)
  await Promise.all([isRenewed(page), page.getByRole('button', { name: 'Сохранить' }).click()])
  await page.getByRole('link', { name: 'Святославович' }).waitFor()

  await otherTab.bringToFront()
  await otherTab.getByRole('banner').getByRole('button').click()
  await otherTab.getByRole('button', { name: 'Выйти' }).click()
  await Promise.all([page, otherTab].map((tab) => tab.getByRole('heading', { name: 'Вход в систему' }).waitFor()))
})

it('somebody who signs in in a second tab sees nothing of the first, whose user can still save what he has typed there', async () => {
  const page = await openPage()
  await signInOn(page, 'administrator', { isRemembered: false })
  const expiredTabs = await trackExpiredTabs(page.context())
  await openNewOrder(page)
  await page.getByRole('main').getByRole('button', { name: 'Задатки', exact: true }).click()
  await page.getByRole('button', { name: 'Добавить задаток' }).click()
  const deposit = page.getByRole('dialog', { name: 'Новый задаток' })
  await deposit.getByLabel('Сумма').fill('500')
  const add = () => deposit.getByRole('button', { name: 'Добавить' }).click()

  await page.context().clearCookies()
  expiredTabs.add(page)
  await add()
  const [otherTab] = await Promise.all([page.waitForEvent('popup'), page.getByRole('button', { name: 'Войти' }).click()])
  await signInOn(otherTab, 'employee')
  const cover = page.getByRole('dialog').filter({ hasText: 'Сессия завершена, войдите заново' }).filter({ hasText: 'Войти' })
  await cover.waitFor()
  await page.keyboard.press('Escape')

  await otherTab.getByRole('banner').getByRole('button').click()
  await otherTab.getByRole('button', { name: 'Выйти' }).click()
  await otherTab.getByRole('link', { name: 'Войти' }).first().waitFor()
  expect(await cover.isVisible()).toBe(true)
  await signInOn(otherTab, 'administrator')
  await cover.waitFor({ state: 'detached' })
  await add()
  await page.getByRole('row', { name: '500,00' }).first().waitFor()

  await page.context().clearCookies()
  expiredTabs.add(page)
  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await page.getByRole('heading', { name: 'Вход в систему' }).waitFor()
})

it('whoever reloads his page at a shared computer gets nobody else\'s account', async () => {
  const page = await openPage()
  await signInOn(page, 'employee', { isRemembered: false })
  const signInPage = page.getByRole('heading', { name: 'Вход в систему' })
  const expiredTabs = await trackExpiredTabs(page.context())

  async function lendComputer() {
    const otherTab = await page.context().newPage()
    await signInOn(otherTab, 'administrator', { isRemembered: false })
    await otherTab.close()
    expiredTabs.add(page)
  }
  const openOrders = () => page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  for (const goOn of [() => page.reload(), openOrders]) {
    await lendComputer()
    await goOn()
    await signInPage.waitFor()
    await signInOn(page, 'employee', { isRemembered: false })
  }

  await openOrders()
  await page.getByRole('link', { name: /^\d+$/ }).first().waitFor()
  await lendComputer()
  await page.getByRole('searchbox').fill('Лада')
  const [newTab] = await Promise.all([page.waitForEvent('popup'), page.getByRole('dialog').getByRole('button', { name: 'Войти' }).click()])
  await newTab.getByRole('heading', { name: 'Вход в систему' }).waitFor()
})

it('whoever signs in again in the phone application finds his page as he left it, and nobody else does', async () => {
  const page = await openPage(phone)
  await page.addInitScript(playPhoneBridge)
  await signInOn(page, 'administrator')
  const expiredTabs = await trackExpiredTabs(page.context())
  await openNewOrder(page)
  const notes = page.getByRole('textbox', { name: 'Примечания' })
  await notes.fill('Стук слева')

  async function signInAgain({ email, password }: { email: string; password: string }) {
    await page.context().clearCookies()
    expiredTabs.add(page)
    await page.getByRole('button', { name: 'Сохранить' }).click()
    await page.getByRole('button', { name: 'Войти' }).click()
    const form = page.getByRole('dialog', { name: 'Вход в систему' })
    await form.getByLabel('Email').fill(email)
    await form.getByLabel('Пароль', { exact: true }).fill(password)
    expiredTabs.delete(page)
    await form.getByRole('button', { name: 'Войти' }).click()
    await form.waitFor({ state: 'detached' })
  }
  const { administrator, employee } = inject('application')
  await signInAgain(administrator)
  expect(await notes.inputValue()).toBe('Стук слева')
  await signInAgain(employee)
  await page.getByRole('heading', { name: 'Главная' }).waitFor()
})

/** What an Android application puts into the page for the client. */
function playPhoneBridge() {
  const plugins = { App: ['addListener'], Preferences: ['get', 'set', 'remove'], PushNotifications: ['addListener', 'removeListener', 'checkPermissions'], SplashScreen: ['hide'] }
  const Capacitor = {
    getPlatform: () => 'android',
    isNativePlatform: () => true,
    PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({ name, methods: methods.map((method) => ({ name: method, rtype: 'promise' })) })),
    nativePromise: async () => ({ value: null, receive: 'denied' }),
  }
  Object.assign(window, { androidBridge: {}, Capacitor })
}

const isRenewed = (tab: Page) => tab.waitForResponse('**/api/auth/refresh')

/** The tabs in this set lack a valid access token until they fetch a new one. */
async function trackExpiredTabs(context: BrowserContext) {
  const expiredTabs = new Set<Page>()
  await context.route('**/api/**', async (route) => {
    const request = route.request()
    const headers = request.headers()
    const tab = request.frame().page()
    if (request.url().endsWith('/auth/refresh')) {
      const response = await route.fetch()
      if (response.ok()) expiredTabs.delete(tab)
      return route.fulfill({ response })
    }
    if (expiredTabs.has(tab)) headers.authorization = 'Bearer expired'
    await route.continue({ headers })
  })
  return expiredTabs
}
