/*
 * Follows an administrator who manages the team while a colleague is at work in another browser.
 * Roles and posts are handed out in pairs of lists, where rows are marked and then moved, and
 * nothing is stored before the form is saved. The first journey checks that rights take hold and
 * end for somebody already signed in, and what stays of him once he has left. The second
 * interrupts a save and expects the next one to complete it without doubling anything.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { Module } from '../records/modules'
import { addColleague } from './addColleague'
import { newMark } from './newMark'
import { openNewOrder } from './openNewOrder'
import { deskAndPhone, openPage } from './openPage'
import { signIn, signInOn } from './signIn'

const openSection = (page: Page, name: string) => page.getByRole('link', { name, exact: true }).first().click()

/** From the home page, which also leads to the other pages about the team. */
const openUsers = (page: Page) => page.getByRole('link', { name: 'Учётные записи аккаунта' }).click()

/** Marks rows in one of the two lists and moves them to the other. */
async function move(page: Page, list: 'Доступно' | 'Назначено', arrow: string, ...rows: string[]) {
  // All rows are marked first and then moved together by one press of the arrow.
  for (const row of rows) await page.getByRole('region', { name: list }).getByRole('button', { name: row, exact: true }).click()
  await page.getByRole('button', { name: arrow }).click()
}

const openTab = (page: Page, name: string) => page.getByRole('main').getByRole('button', { name, exact: true }).click()

it.each(deskAndPhone)('a new colleague opens his first order, loses a right while he works, and leaves, $viewport.width pixels wide', async (browser) => {
  // Goes into the role, the name and the email, so that they can be told apart from those of other
  // runs in the same shop.
  const mark = newMark()
  const role = `Стажёр ${mark}`
  const colleague = { email: `vetrov-${mark}@example.com`, password: 'first day' }
  const administrator = await signIn('administrator', browser)
  await openUsers(administrator)
  await openSection(administrator, 'Роли')
  await administrator.getByRole('link', { name: '+ Добавить роль' }).click()
  await administrator.getByLabel('Название').fill(role)
  for (const section of ['Клиенты', 'Заказ-наряды']) {
    // The right has the same name in both sections, so it's looked up within the list of its own
    // section.
    const group = administrator.getByRole('region', { name: 'Доступно' }).getByRole('list', { name: `Автосервис > ${section}` })
    await group.getByRole('button', { name: 'Доступ к подмодулю' }).click()
  }
  await administrator.getByRole('button', { name: 'Назначить' }).click()
  await administrator.getByRole('button', { name: 'Создать роль' }).click()
  // Other journeys add so many roles that the last one may not be drawn.
  await administrator.getByRole('searchbox').fill(role)
  await administrator.getByRole('link', { name: role }).waitFor()

  await openSection(administrator, 'Пользователи')
  await administrator.getByRole('link', { name: '+ Добавить пользователя' }).click()
  await administrator.getByLabel('Фамилия').fill('Ветров')
  await administrator.getByLabel('Имя').fill(`Глеб ${mark}`)
  await administrator.getByLabel('Email').fill(colleague.email)
  await administrator.getByLabel(/^Пароль/).fill(colleague.password)
  await administrator.getByRole('button', { name: 'Создать пользователя' }).click()
  // The list puts the surname first, while the order's history further down names the same man the
  // other way round.
  const openColleague = () => administrator.getByRole('link', { name: `Ветров Глеб ${mark}` }).click()
  const save = async () => {
    await administrator.getByRole('button', { name: 'Сохранить' }).click()
    // Returning to the list shows that the save went through. The colleague's next step depends on
    // it, and so does openColleague, which needs the list on the screen.
    await administrator.waitForURL('**/users')
  }
  await openColleague()
  await openTab(administrator, 'Должности')
  await move(administrator, 'Доступно', 'Назначить выбранные', 'Мастер-приёмщик')
  await openTab(administrator, 'Роли')
  await move(administrator, 'Доступно', 'Назначить выбранные', role)
  await save()

  const page = await openPage(browser)
  await signInOn(page, colleague)
  // The menu has to be drawn before the missing entry is counted, since an empty page has no such
  // link either.
  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().waitFor()
  expect(await page.getByRole('link', { name: 'Касса', exact: true }).count()).toBe(0)
  // The number is kept because the order has to be found again after its author is gone.
  const number = await openNewOrder(page)
  const status = page.getByRole('main').getByLabel('Статус заказа')
  await status.selectOption('Выполняется')
  // It takes the next click once the change is stored.
  await status.click({ trial: true })

  await openColleague()
  await openTab(administrator, 'Роли')
  await move(administrator, 'Назначено', 'Снять выбранные', role)
  await save()
  // The menu was drawn while he still had the right, so the link is there, but the section behind
  // it refuses him. Only the reload below takes the link away as well.
  await openSection(page, 'Клиенты')
  await page.getByText('Нет доступа к разделу: модуль не подключён или нет права в роли').waitFor()
  await page.reload()
  await page.getByRole('heading', { name: 'Главная' }).waitFor()
  expect(await page.getByRole('link', { name: 'Клиенты', exact: true }).count()).toBe(0)

  // Has to be registered before the click, because Playwright dismisses dialogs that nobody
  // listens to. The word is what he types when asked to confirm.
  page.on('dialog', (dialog) => dialog.accept('удалить'))
  await openSection(page, 'Аккаунт')
  await page.getByRole('button', { name: 'Удалить мой аккаунт' }).click()
  await page.getByRole('heading', { name: 'Вход в систему' }).waitFor()

  await administrator.reload()
  // Another colleague in the list proves that it has loaded, without which a count of 0 would mean
  // nothing.
  await administrator.getByRole('link', { name: 'Дорохов' }).waitFor()
  expect(await administrator.getByRole('link', { name: `Ветров Глеб ${mark}` }).count()).toBe(0)
  await openSection(administrator, 'Заказ-наряды')
  await administrator.getByRole('link', { name: number, exact: true }).click()
  await openTab(administrator, 'История')
  // The account is deleted, yet the history of his order goes on naming him.
  await administrator.getByText(`Глеб ${mark} Ветров`).filter({ visible: true }).first().waitFor()
})

it.each(deskAndPhone)('a save that breaks midway is finished by the next, $viewport.width pixels wide', async (browser) => {
  const { email } = await addColleague(Module.Clients)
  const page = await signIn('administrator', browser)
  await openUsers(page)
  // The email tells this Громов from namesakes that other runs have added.
  await page.getByRole('searchbox').fill(email)
  await page.getByRole('link', { name: 'Громов Павел' }).click()
  await page.getByLabel('Отчество').fill('Львович')
  await openTab(page, 'Роли')
  await move(page, 'Доступно', 'Назначить выбранные', 'Диспетчер')
  // Takes away the role he came with, whose name is made of his surname and email. With the role
  // added before, the save has two changes of roles to make.
  await move(page, 'Назначено', 'Снять выбранные', `Громов ${email}`)
  await openTab(page, 'Должности')
  await move(page, 'Доступно', 'Назначить выбранные', 'Директор')
  await page.getByRole('checkbox', { name: 'Рук.' }).last().check()

  // The names and the new role are stored by then.
  await page.route('**/api/users/*/roles/*', (route) => route.abort(), { times: 1 })
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.getByRole('alert').getByText('Ошибка сервера. Попробуйте ещё раз.').waitFor()
  // The route stopped a single request and is spent, so this save gets through. It sends the form
  // again although a part of it is already stored.
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.getByRole('searchbox').fill(email)
  await page.getByRole('link', { name: 'Громов Павел Львович' }).click()

  // Looked up at each use, so it serves whichever tab is open.
  const held = page.getByRole('region', { name: 'Назначено' })
  await openTab(page, 'Роли')
  await held.getByRole('button', { name: 'Диспетчер' }).waitFor()
  // Just one role is left: the old one is gone, and the one stored by the broken save wasn't added
  // a second time.
  expect(await held.getByRole('listitem').count()).toBe(1)
  await openTab(page, 'Должности')
  const director = held.getByRole('listitem').filter({ hasText: 'Директор' })
  // The box was ticked as the last one in the list. Here it's read from the row of the post
  // itself, to show that it was stored with the right one.
  expect(await director.getByRole('checkbox').isChecked()).toBe(true)
})
