import type { Page } from 'playwright-core'

/** Opens an order that no other journey touches, for the shop's first client, and says its number. */
export async function openNewOrder(page: Page): Promise<string> {
  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await page.getByRole('link', { name: 'Новый заказ' }).click()
  await page.getByRole('combobox', { name: 'Клиент' }).click()
  await page.getByRole('option').first().click()
  await page.getByRole('button', { name: 'Создать заказ' }).click()
  await page.waitForURL('**/edit')
  return page.getByRole('main').getByRole('heading', { name: /^\d+$/ }).innerText()
}
