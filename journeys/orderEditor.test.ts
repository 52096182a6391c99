import type { Locator, Page } from 'playwright-core'
import { expect, inject, it } from 'vitest'
import { askAs } from './askAs'
import { newMark } from './newMark'
import { openNewOrder } from './openNewOrder'
import { phone } from './openPage'
import { signIn } from './signIn'

/** Opens an order from the list. */
async function openOrder(page: Page, number: string) {
  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await page.getByRole('button', { name: 'Все', exact: true }).click()
  await page.getByRole('searchbox').fill(number)
  await page.getByRole('row').getByRole('link', { name: number, exact: true }).click()
  await page.getByRole('heading', { name: number }).nth(1).waitFor()
}

const saved = (page: Page) => page.waitForURL('**/orders')
const openTab = (page: Page, name: string) => page.getByRole('main').getByRole('button', { name, exact: true }).click()

it('an order is filled, finished, closed and opened again', async () => {
  const page = await signIn()
  page.on('dialog', (dialog) => dialog.accept())
  const mark = newMark()
  const { accountId, ask } = await askAs(inject('application').administrator)
  const stocked = { Name: 'Ремень ГРМ', Article: mark, Brand: '', SupplierCode: 'manual', PurchasePrice: 500, OrderedQuantity: 7, AutoReceive: true }
  await ask('POST', `accounts/${accountId}/warehouse-parts`, stocked)
  const number = await openNewOrder(page)

  await openTab(page, 'Услуги')
  await page.getByRole('button', { name: 'Добавить услугу' }).click()
  await page.getByRole('dialog').getByRole('searchbox').fill(`Чистка заслонки ${mark}`)
  await page.getByRole('button', { name: `Создать «Чистка заслонки ${mark}» и добавить` }).click()
  const service = page.getByRole('listitem').filter({ hasText: `Чистка заслонки ${mark}` })
  await service.getByLabel('Цена:').fill('1999,90')
  await service.getByRole('combobox', { name: 'Мастер' }).click()
  await service.getByRole('option').first().click()
  await service.getByRole('button', { name: '%' }).click()
  await service.getByLabel('%:').fill('40')
  await service.getByText('799,96').waitFor()

  await openTab(page, 'Запчасти')
  await page.getByRole('button', { name: 'Со склада' }).click()
  const inStock = page.getByRole('dialog').getByRole('row', { name: mark })
  expect(await inStock.innerText()).toContain('7 шт')
  await inStock.getByRole('button', { name: 'Выбрать' }).click()
  const part = page.getByRole('listitem').filter({ has: page.getByRole('button', { name: 'Удалить запчасть' }) }).last()
  await part.getByLabel('Кол-во').click()
  await page.keyboard.type('2')
  await part.getByLabel('Продажа').fill('700')
  await part.getByText('1 400,00').waitFor()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await saved(page)

  await openOrder(page, number)
  await openTab(page, 'Услуги')
  expect(await service.getByLabel('Цена:').inputValue()).toBe('1\u00A0999,9')
  expect(await service.getByLabel('%:').inputValue()).toBe('40')
  await openTab(page, 'Запчасти')
  await part.getByText('1 400,00').waitFor()
  await page.getByRole('button', { name: 'Со склада' }).click()
  expect(await inStock.innerText()).toContain('5 шт')
  await page.getByRole('button', { name: 'Закрыть', exact: true }).click()
  await page.getByRole('button', { name: 'Завершить' }).click()
  await saved(page)

  await openOrder(page, number)
  await page.getByRole('button', { name: 'Закрыть заказ' }).click()
  await saved(page)

  await openOrder(page, number)
  await page.getByRole('main').getByText('Заказ закрыт — редактирование заблокировано.').waitFor()
  expect(await page.getByLabel('Примечания').isDisabled()).toBe(true)
  await page.getByRole('button', { name: 'Раскрыть заказ' }).click()
  await saved(page)
  await openOrder(page, number)
  expect(await page.getByLabel('Примечания').isDisabled()).toBe(false)
})

it('two users of one order lose nothing of each other', async () => {
  const [first, second] = await Promise.all([signIn(), signIn('employee')])
  const number = await openNewOrder(first)
  await openOrder(second, number)

  await openTab(second, 'Запчасти')
  await second.getByRole('button', { name: 'Вручную' }).click()
  await second.getByPlaceholder('Название').last().fill('Хомут глушителя')
  await openTab(second, 'Клиент')
  await second.getByLabel('Примечания').fill('Позвонить до обеда')
  await second.getByRole('button', { name: 'Сохранить' }).click()
  await saved(second)

  await first.getByLabel('Длительность, мин').fill('90')
  await first.getByRole('button', { name: 'Сохранить' }).click()
  await saved(first)

  await openOrder(first, number)
  expect(await first.getByLabel('Примечания').inputValue()).toBe('Позвонить до обеда')
  expect(await first.getByLabel('Длительность, мин').inputValue()).toBe('90')
  await openTab(first, 'Запчасти')
  expect(await first.getByPlaceholder('Название').last().inputValue()).toBe('Хомут глушителя')
})

it('a client signs on a phone for the state of his vehicle, and a defect becomes work', async () => {
  const page = await signIn('administrator', { hasTouch: true })
  page.on('dialog', (dialog) => dialog.accept())
  const number = await openNewOrder(page)
  await page.setViewportSize({ width: 390, height: 844 })

  await openTab(page, 'Дефектовка')
  await page.getByRole('button', { name: 'Добавить дефект' }).click()
  await page.getByLabel('Описание').fill('Люфт рулевой тяги')
  await page.getByRole('button', { name: 'OK' }).click()
  const defect = page.getByRole('listitem').filter({ hasText: 'Люфт рулевой тяги' })
  await defect.getByRole('button', { name: '→ в работы' }).click()
  await page.getByLabel('Цена', { exact: true }).fill('1800')
  await page.getByRole('button', { name: 'Добавить в работы' }).click()
  await defect.getByText('Добавлено в работах').waitFor()

  await openTab(page, 'Осмотр')
  await page.getByLabel('Пробег, км').fill('84210')
  const pad = page.getByLabel('Подпись клиента')
  const readSignature = () => pad.evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL())
  const before = await readSignature()
  await signWithFinger(page, pad)
  const signature = await readSignature()
  expect(signature).not.toBe(before)
  // Mileage was typed last: with the focus, its keyboard would stay, in the place of the buttons.
  expect(await page.evaluate(() => document.activeElement === document.body)).toBe(true)
  await page.getByRole('button', { name: 'Завершить' }).click()
  await saved(page)

  await page.setViewportSize({ width: 1440, height: 900 })
  await openOrder(page, number)
  await openTab(page, 'Осмотр')
  expect(await page.getByLabel('Пробег, км').inputValue()).toMatch(/^84\s210$/)
  await expect.poll(readSignature).toBe(signature)
  await openTab(page, 'Услуги')
  expect(await page.getByRole('listitem').filter({ hasText: 'Люфт рулевой тяги' }).getByLabel('Цена:').inputValue()).toMatch(/^1\s800$/)
})

/** Up and down, which anywhere else would scroll the page. */
async function signWithFinger(page: Page, pad: Locator) {
  await pad.evaluate((canvas) => canvas.scrollIntoView({ block: 'center' }))
  const place = (await pad.boundingBox())!
  const finger = await page.context().newCDPSession(page)
  for (let step = 1; step < 9; step++) {
    const touchPoints = [{ x: place.x + (place.width * step) / 10, y: place.y + place.height * (step % 2 ? 0.9 : 0.1) }]
    await finger.send('Input.dispatchTouchEvent', { type: step === 1 ? 'touchStart' : 'touchMove', touchPoints })
  }
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  expect(await pad.boundingBox()).toEqual(place)
}

it('the back button of a phone closes what was opened last, and Escape no more than that', async () => {
  const page = await signIn('administrator', phone)
  // What a browser asks of a page by the button, it asks at a desk by this key, unless the page has taken that.
  async function pressBack() {
    const leaveToBrowser = () => addEventListener('keydown', (event) => Object.defineProperty(event, 'defaultPrevented', { value: true }), { capture: true, once: true })
    await page.evaluate(leaveToBrowser)
    await page.keyboard.press('Escape')
  }
  await openNewOrder(page)
  await page.getByLabel('Примечания').fill('Стучит')
  for (const close of [pressBack, () => page.keyboard.press('Escape')]) {
    await page.getByRole('button', { name: 'Добавить новый автомобиль' }).click()
    await page.getByRole('button', { name: 'Сканирование VIN' }).click()
    await page.getByRole('banner').getByRole('button').click()
    const [dialog, scan, menu] = [page.getByLabel('VIN', { exact: true }), page.getByText('Распознать'), page.getByRole('button', { name: 'Выйти' })]
    await menu.waitFor()
    for (const [top, next] of [[menu, scan], [scan, dialog], [dialog]]) {
      await close()
      await top!.waitFor({ state: 'detached' })
      if (next) expect(await next.isVisible()).toBe(true)
    }
  }
  expect(await page.getByLabel('Примечания').inputValue()).toBe('Стучит')
})
