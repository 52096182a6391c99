import type { Locator } from 'playwright-core'
import { expect, it } from 'vitest'
import { makeOffer, makeStockPart } from '../src/testing/makePart'
import { openNewOrder } from './openNewOrder'
import { signIn } from './signIn'

const offers = [makeOffer({ Brand: 'HYUNDAI/KIA', Article: '26300-35503', Price: 12345.8, IsReturnable: true, ReturnDays: 14, IsAnalog: true, IsOwnStock: true })]
const stock = [makeStockPart({ Article: '26300-35503-HYUNDAI-KIA-ORIGINAL', PurchasePrice: 12345.8 })]

/** The price is what decides, and the button is the way on: neither may wait beyond the edge of a list that scrolls sideways. */
it.each([1280, 768, 390])('price and button of a part are in sight in a window %i pixels wide', async (width) => {
  const page = await signIn('administrator', { viewport: { width, height: 800 } })
  await page.route('**/auto-service-supplier-search', (route) => route.fulfill({ json: { Content: { Results: offers, Errors: [] } } }))
  await page.route('**/warehouse-parts*', (route) => route.fulfill({ json: { Content: stock } }))
  await openNewOrder(page)
  await page.getByRole('main').getByRole('button', { name: 'Запчасти', exact: true }).click()
  const dialog = page.getByRole('dialog')

  await page.getByRole('button', { name: 'Из каталога' }).click()
  await dialog.getByRole('searchbox').fill('фильтр')
  await page.keyboard.press('Enter')
  await expectInSight(dialog.getByText('12 345,80 ₽'), dialog.getByRole('button', { name: 'Выбрать' }))

  await page.getByRole('button', { name: 'Закрыть', exact: true }).click()
  await page.getByRole('button', { name: 'Со склада' }).click()
  await expectInSight(dialog.getByText('12 345,80 ₽').filter({ visible: true }), dialog.getByRole('button', { name: 'Выбрать' }))
})

/** Nothing covers them, nor cuts them off at the side. */
async function expectInSight(...things: Locator[]) {
  for (const thing of things) {
    const isSeen = await thing.evaluate((element) => {
      const { left, right, top, bottom } = element.getBoundingClientRect()
      return [left + 1, right - 1].every((x) => element.contains(document.elementFromPoint(x, (top + bottom) / 2)))
    })
    expect(isSeen).toBe(true)
  }
}
