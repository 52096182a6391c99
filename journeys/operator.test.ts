import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { audit } from './audit'
import { newMark } from './newMark'
import { deskAndPhone, openPage } from './openPage'
import { openShop } from './openShop'
import { type Credentials, signIn, signInOn } from './signIn'

const openSection = (page: Page, name: string) => page.getByRole('link', { name, exact: true }).first().click()

/** A shop's row in the operator's list, or on phones its card. */
async function findShop(operator: Page, name: string) {
  await openSection(operator, 'Аккаунты')
  await operator.getByRole('searchbox').fill(name)
  return operator.getByRole('row').or(operator.getByRole('listitem')).filter({ has: operator.getByRole('link', { name, exact: true }) })
}

async function openPageOf(chief: Credentials, device: (typeof deskAndPhone)[number]) {
  const page = await openPage(device)
  await signInOn(page, chief)
  return page
}

it.each(deskAndPhone)("a new shop comes from the operator's form to its first order ($viewport.width pixels)", async (device) => {
  const operator = await signIn('operator', device)
  const name = `Новый гараж ${newMark()}`
  const chief = { email: `${crypto.randomUUID()}@example.com`, password: ' пароль 17' }
  await openSection(operator, 'Аккаунты')
  await operator.getByRole('link', { name: '+ Добавить аккаунт' }).click()
  await operator.getByLabel('Название').fill(name)
  await operator.getByLabel('Email').first().fill(chief.email)
  await operator.getByLabel('Имя').fill('Павел')
  await operator.getByLabel('Фамилия').fill('Громов')
  await operator.getByLabel('Email').last().fill(chief.email)
  await operator.getByLabel(/^Пароль/).fill(chief.password)
  await operator.getByRole('button', { name: 'Создать аккаунт' }).click()
  await operator.waitForURL('**/accounts')

  const page = await openPageOf(chief, device)
  await openSection(page, 'Клиенты')
  await page.getByRole('link', { name: '+ Клиент' }).click()
  await page.getByLabel('Фамилия').fill('Первов')
  await page.getByLabel('Имя').fill('Олег')
  await page.getByLabel('Телефон', { exact: true }).fill('8 900 555-04-01')
  await page.getByRole('button', { name: 'Создать клиента и заказ' }).click()
  await page.getByRole('main').getByRole('heading', { name: '1', exact: true }).waitFor()

  const shop = await findShop(operator, name)
  await shop.getByRole('link', { name: 'Дашборд аккаунта' }).click()
  await audit(operator.getByText('Разбивка действий по типу'))

  // Today, by the first touch of a finger or by keyboard.
  const activeUsers = operator.getByRole('application').nth(1)
  if (device.hasTouch) {
    await activeUsers.locator('circle').last().tap()
  } else {
    await operator.getByRole('button', { name: '7 дней' }).click()
    await operator.getByText('Использование системы за 7 дн.').waitFor()
    await activeUsers.focus()
    for (let day = 1; day < 7; day++) await activeUsers.press('ArrowRight')
    await operator.getByRole('status').getByText('Активные').waitFor()
    await activeUsers.press('Enter')
  }
  await operator.getByRole('dialog').getByText('Павел Громов').waitFor()
})

it.each(deskAndPhone)('a shop is closed, archived and brought back while its administrator works ($viewport.width pixels)', async (device) => {
  const operator = await signIn('operator', device)
  operator.on('dialog', (dialog) => dialog.accept())
  const name = `Закрытый гараж ${newMark()}`
  const page = await openPageOf((await openShop(name)).chief, device)
  await openSection(page, 'Мастера')
  await page.getByRole('link', { name: '+ Мастер' }).click()
  await page.getByLabel('ФИО').fill('Ветров Юрий')
  await page.getByLabel('Телефон').fill('8 900 555-04-02')
  const save = () => page.getByRole('button', { name: 'Создать' }).click()

  const shop = await findShop(operator, name)
  await audit(shop)
  await shop.getByRole('button', { name: 'Активен' }).click()
  await shop.getByRole('button', { name: 'Деактивирован' }).click({ trial: true })
  await save()
  await page.getByRole('alert').getByText('Аккаунт автосервиса отключён').waitFor()
  await shop.getByRole('button', { name: 'Отправить в архив' }).click()
  await operator.getByRole('button', { name: /^Архив/ }).click()
  await shop.getByText('В архиве').waitFor()
  await shop.getByRole('button', { name: 'Вернуть из архива' }).click()
  await operator.getByRole('button', { name: /^В работе/ }).click()
  await shop.getByRole('button', { name: 'Деактивирован' }).click()
  await shop.getByRole('button', { name: 'Активен' }).click({ trial: true })

  // Nothing that he has typed is lost.
  await save()
  await page.getByRole('link', { name: 'Ветров Юрий' }).waitFor()
  expect(await page.getByText('Сессия завершена').count()).toBe(0)
})

it.each(deskAndPhone)("the operator finds a customer's failed request, signs in as him and returns ($viewport.width pixels)", async (device) => {
  const operator = await signIn('operator', device)
  const name = `Гараж с вопросом ${newMark()}`
  const { chief } = await openShop(name)
  const page = await openPageOf(chief, device)
  await page.getByRole('link', { name: 'Учётные записи аккаунта' }).click()
  await page.getByRole('link', { name: '+ Добавить пользователя' }).click()
  await page.getByLabel('Фамилия').fill('Громов')
  await page.getByLabel('Имя').fill('Павел')
  await page.getByLabel('Email').fill(chief.email)
  await page.getByLabel(/^Пароль/).fill('пароль 17')
  await page.getByRole('button', { name: 'Создать пользователя' }).click()
  await page.getByRole('alert').waitFor()

  await openSection(operator, 'Журнал активности')
  await operator.getByLabel('Аккаунт', { exact: true }).selectOption(name)
  await operator.getByLabel('Статус', { exact: true }).selectOption('Ошибка запроса (4xx)')
  await operator.getByText('Всего записей: 1', { exact: true }).waitFor()
  await audit(operator.getByText('Пользователи', { exact: true }).last())
  await operator.getByRole('row').or(operator.getByRole('listitem')).last().getByRole('button').click()
  const entry = operator.getByRole('dialog')
  await entry.getByText('409', { exact: true }).waitFor()
  await entry.getByRole('link', { name }).click()
  await operator.getByRole('link', { name: 'Карточка аккаунта' }).click()
  await operator.getByRole('main').getByRole('button', { name: 'Пользователи' }).click()
  await operator.getByRole('row', { name: 'Громов Павел' }).getByRole('button', { name: 'Войти' }).click()

  await operator.waitForURL('**/orders')
  await operator.getByText(`— ${name}`).first().waitFor()
  await operator.getByText('Заказов пока нет').waitFor()
  await operator.getByRole('button', { name: 'Вернуться в SuperAdmin' }).click()
  await operator.waitForURL('**/accounts')
  await operator.getByRole('link', { name: '+ Добавить аккаунт' }).waitFor()
})
