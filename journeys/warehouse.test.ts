import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { newMark } from './newMark'
import { openNewOrder } from './openNewOrder'
import { deskAndPhone } from './openPage'
import { signIn } from './signIn'

it.each(deskAndPhone)('a part is received, put into an order and back on the shelf, in a window of $viewport.width pixels', async (device) => {
  const page = await signIn('administrator', device)
  page.on('dialog', (question) => question.accept())
  const name = `Насос ГУР ${newMark()}`
  const dialog = page.getByRole('dialog')

  await openStock(page, '')
  await page.getByRole('button', { name: '+ Добавить' }).click()
  await dialog.getByLabel('Наименование').fill(name)
  await dialog.getByLabel('Закупочная цена').fill('4350,5')
  await dialog.getByRole('button', { name: 'Добавить' }).click()
  await page.getByRole('button', { name }).click()
  await dialog.getByLabel('Поступление').fill('2')
  await dialog.getByRole('button', { name: 'Оприходовать' }).click()
  await expectInStock(page, 3)
  await page.keyboard.press('Escape')

  const number = await openNewOrder(page)
  await page.getByRole('main').getByRole('button', { name: 'Запчасти', exact: true }).click()
  await page.getByRole('button', { name: 'Со склада' }).click()
  await dialog.getByRole('searchbox').fill(name)
  await dialog.getByRole('button', { name: 'Выбрать' }).click()
  const quantity = page.getByRole('main').getByLabel('Кол-во').last()
  await quantity.fill('2')
  // On phones the keyboard lies over the buttons.
  await quantity.blur()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.waitForURL('**/orders')
  await openStock(page, name)
  await expectInStock(page, 1)
  await page.keyboard.press('Escape')

  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await page.getByRole('searchbox').fill(number)
  await page.getByRole('link', { name: number, exact: true }).click()
  await page.getByRole('main').getByRole('button', { name: 'Запчасти', exact: true }).click()
  await page.getByRole('button', { name: 'Удалить запчасть' }).click()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.waitForURL('**/orders')
  await openStock(page, name)
  await expectInStock(page, 3)

  // The last pieces go, and then the part itself.
  await dialog.getByLabel('Списание').fill('3')
  await dialog.getByRole('button', { name: 'Списать' }).click()
  await expectInStock(page, 0)
  expect(await dialog.getByRole('button', { name: 'Списать' }).isDisabled()).toBe(true)
  await dialog.getByRole('button', { name: 'Закрыть' }).last().click()
  await page.getByRole('button', { name: 'Удалить', exact: true }).click()
  await page.getByRole('button', { name: /^(Да|Удалить)$/ }).click()
  await page.getByRole('paragraph').filter({ hasText: 'Ничего не найдено' }).waitFor()
})

/** Opens the stock, and there the part of this name. */
async function openStock(page: Page, name: string) {
  await page.getByRole('link', { name: 'Запчасти', exact: true }).first().click()
  if (!name) return
  await page.getByRole('searchbox').fill(name)
  await page.getByRole('button', { name }).click()
}

const expectInStock = (page: Page, pieces: number) =>
  page.getByRole('dialog').locator('div', { has: page.getByText('На складе', { exact: true }) }).getByText(`${pieces} шт.`, { exact: true }).last().waitFor()
