/*
 * Two journeys of somebody who has no account yet, run at the viewports of deskAndPhone. The first
 * is one long chain: registration, a refused sign-in, the letter, a sign-in that works and the
 * first order, and no link of it can be left out or moved. The second opens the pages for guests
 * and audits them as they come and once more mirrored.
 */
import { expect, it } from 'vitest'
import { audit } from './audit'
import { followLetter } from './followLetter'
import { deskAndPhone, openPage } from './openPage'
import { signInOn } from './signIn'

it.each(deskAndPhone)('a shop gets from the landing page to its first order, $viewport.width pixels wide', async (browser) => {
  // A random address gives each run a shop of its own, so the viewports don't register the same
  // one twice. The same address later tells followLetter whose letter to look for.
  const shop = { email: `${crypto.randomUUID()}@example.com`, password: 'first password' }
  const page = await openPage(browser)
  await page.goto('/')
  await page.getByRole('banner').getByRole('link', { name: 'Попробовать' }).click()
  await page.getByLabel('Название автосервиса').fill('Гараж на Садовой')
  await page.getByLabel('Имя').fill('Вера')
  await page.getByLabel('Фамилия').fill('Лапина')
  await page.getByLabel('Email').fill(shop.email)
  await page.getByLabel(/^Пароль/).fill(shop.password)
  await page.getByRole('button', { name: 'Зарегистрироваться' }).click()
  await audit(page.getByRole('main').getByText(`Мы отправили письмо на ${shop.email}`))

  // The form is filled in by hand because signInOn ends by waiting for the home page, which an
  // unconfirmed address doesn't reach.
  await page.getByRole('link', { name: 'Перейти ко входу' }).click()
  await page.getByLabel('Email').fill(shop.email)
  await page.getByLabel('Пароль', { exact: true }).fill(shop.password)
  await page.getByRole('button', { name: 'Войти' }).click()
  await page.getByRole('main').getByText('Email не подтверждён').waitFor()

  await followLetter(page, shop.email)
  await page.getByRole('main').getByText('Email подтверждён. Теперь можно войти в систему.').waitFor()
  // After the confirmation the address has no query left, whatever the letter's link carried.
  expect(new URL(page.url()).search).toBe('')
  await signInOn(page, shop)

  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await page.getByRole('link', { name: 'Новый заказ' }).first().click()
  await page.getByRole('button', { name: 'Новый клиент' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Фамилия').fill('Ветров')
  await dialog.getByLabel('Имя').fill('Глеб')
  await dialog.getByRole('button', { name: 'Сохранить' }).click()
  await dialog.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Создать заказ' }).click()
  await page.waitForURL('**/edit')
  // The order's number is the heading made of digits alone. A new shop counts from 1, regardless
  // of the orders in other shops.
  expect(await page.getByRole('main').getByRole('heading', { name: /^\d+$/ }).innerText()).toBe('1')
})

it.each(deskAndPhone)('everybody can read and fill in the pages for guests, $viewport.width pixels wide', async (browser) => {
  const page = await openPage(browser)
  for (const [address, sign] of [
    ['/register', 'Название автосервиса'],
    ['/confirm-email', 'Выслать письмо заново'],
    ['/forgot-password', 'Email'],
    ['/contacts', 'Основная задача'],
  ] as const) {
    // Each address is paired with the label of a field on it, which the audit is given to find.
    await page.goto(address)
    await audit(page.getByLabel(sign))
    // As in Arabic.
    await page.evaluate(() => void Object.assign(document.documentElement, { lang: 'ar', dir: 'rtl' }))
    await audit(page.getByLabel(sign))
  }
})
