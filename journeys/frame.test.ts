import type { Locator } from 'playwright-core'
import { expect, it } from 'vitest'
import { openNewOrder } from './openNewOrder'
import { phone } from './openPage'
import { signIn } from './signIn'

it.each([1440, 390])('what saves is in reach at both ends of whatever is longer than the window, %i pixels wide', async (width) => {
  const isPhone = width < 1024
  const page = await signIn('administrator', { viewport: { width, height: 800 }, isMobile: isPhone, hasTouch: isPhone })
  const main = page.getByRole('main')

  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await main.getByRole('link').filter({ hasText: 'Абросимов' }).first().click()
  await expectInReach(page.getByRole('button', { name: 'Сохранить' }), page.getByLabel('Фамилия'), page.getByLabel('Примечания'))

  await openNewOrder(page)
  await expectInReach(page.getByRole('button', { name: 'Сохранить' }), page.getByRole('heading', { name: /^\d+$/ }).last(), page.getByRole('heading', { name: 'Статус заказа' }))

  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await page.getByRole('link', { name: 'Новый заказ' }).click()
  await page.getByRole('button', { name: 'Новый клиент' }).click()
  const dialog = page.getByRole('dialog')
  await expectInReach(dialog.getByRole('button', { name: 'Сохранить' }), dialog.getByLabel('Фамилия'), dialog.getByLabel('Пробег, км'))
})

/** A press that would hit something else fails. */
async function expectInReach(button: Locator, ...places: Locator[]) {
  for (const place of places) {
    await place.scrollIntoViewIfNeeded()
    expect(await button.evaluate(isOnTop)).toBe(true)
    expect(await place.evaluate(isOnTop)).toBe(true)
  }
}

/** Runs in the browser. */
function isOnTop(element: Element) {
  const { left, top, width, height } = element.getBoundingClientRect()
  return element.contains(document.elementFromPoint(left + width / 2, top + height / 2))
}

it("on a phone on its side, nothing lies below the camera or the system's bar", async () => {
  const page = await signIn('administrator', { ...phone, viewport: { width: 844, height: 390 } })
  const covered = 47
  const browser = await page.context().newCDPSession(page)
  await browser.send('Emulation.setSafeAreaInsetsOverride', { insets: { left: covered, right: covered } })
  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  const ends = [page.getByRole('link', { name: 'Главная' }), page.getByRole('button', { name: 'Удалить заказ' }), page.getByRole('banner').getByRole('button')]
  for (const end of ends) {
    const { x, width } = (await end.first().boundingBox())!
    expect([x >= covered, x + width <= 844 - covered]).toEqual([true, true])
  }
})

it('on a phone on its side, a dialog leaves the head of the page where it is', async () => {
  const page = await signIn('administrator', { ...phone, viewport: { width: 844, height: 390 } })
  await page.getByRole('link', { name: 'Запчасти', exact: true }).first().tap()
  await page.getByRole('button', { name: 'Насос ГУР' }).first().tap()
  await page.getByRole('dialog').waitFor()
  expect((await page.getByRole('banner').boundingBox())!.y).toBe(0)
})
