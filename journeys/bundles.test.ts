/*
 * Creates a bundle of one service and one part, then adds it to a new order and checks that both
 * have arrived. The quantity of half a piece is the point of interest, as it changes the part's
 * name and price on the way.
 */
import { it } from 'vitest'
import { newMark } from './newMark'
import { openNewOrder } from './openNewOrder'
import { deskAndPhone } from './openPage'
import { signIn } from './signIn'

it.each(deskAndPhone)('a bundle is put together and then into an order, $viewport.width pixels wide', async (options) => {
  const page = await signIn('administrator', options)
  // The mark tells this run's bundle from those of others when it is picked by name in the dialog.
  const name = `Зимний пакет ${newMark()}`
  await page.getByRole('link', { name: 'Комплексы работ' }).first().click()
  await page.getByRole('button', { name: 'Создать комплекс' }).click()
  await page.getByLabel('Название').fill(name)
  await page.getByRole('button', { name: 'Добавить услугу' }).click()
  await page.getByPlaceholder('Поиск или ввод новой услуги...').fill('свечей')
  await page.getByRole('button', { name: 'Замена свечей зажигания' }).click()
  await page.getByLabel('Цена по умолчанию').fill('1200')
  await page.getByRole('button', { name: 'Добавить запчасть' }).click()
  await page.getByPlaceholder('Название запчасти').fill('Антифриз')
  await page.getByLabel('Количество').last().fill('0,5')
  // The service has a price field with the same label, filled above; the part's comes last.
  await page.getByLabel('Цена по умолчанию').last().fill('700')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.getByRole('main').getByText(`Комплекс «${name}» сохранён`).waitFor()

  await openNewOrder(page)
  await page.getByRole('main').getByRole('button', { name: 'Услуги', exact: true }).click()
  await page.getByRole('button', { name: 'Добавить комплекс' }).click()
  await page.getByRole('dialog').getByRole('button', { name }).click()
  // Once the dialog has gone, the service's name can only be found in the order itself.
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await page.getByText('Замена свечей зажигания').first().waitFor()
  await page.getByRole('main').getByRole('button', { name: 'Запчасти', exact: true }).click()
  // An order counts whole pieces: this is one of half the size.
  await page.getByRole('group', { name: 'Антифриз (0,5)' }).waitFor()
  // Half of 700 roubles, now the price of a single piece.
  await page.getByText('350,00').first().waitFor()
})
