import type { Page } from 'playwright-core'
import { settle } from './settle'

/** Lists orders with works, parts and a vehicle. At the top of the whole list stand those that other journeys make, and close. */
export async function showSampleOrders(page: Page) {
  await page.getByRole('main').getByRole('button', { name: 'Ждём заказчика' }).click()
  await settle(page)
}
