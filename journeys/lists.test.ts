import { expect, it } from 'vitest'
import { ClientType } from '../records/clients'
import { OrderStatus } from '../records/orders'
import { openPage } from './openPage'
import { openShop } from './openShop'
import { settle } from './settle'
import { signInOn } from './signIn'

/** More orders than two pages hold, and some that are closed. No other journey adds one meanwhile. */
async function openBusyShop() {
  const { chief, accountId, ask } = await openShop()
  const add = async (list: string, body: object) => (await ask<{ Id: string }>('POST', `accounts/${accountId}/${list}`, body)).Id
  const addOrders = async (LastName: string, count: number) => {
    const ClientId = await add('auto-service-clients', { ClientType: ClientType.Individual, LastName, FirstName: 'Вера' })
    const VehicleId = await add(`auto-service-clients/${ClientId}/vehicles`, { MakeName: 'Kia', ModelName: 'Rio' })
    return Promise.all(Array.from({ length: count }, () => add('auto-service-orders', { ClientId, VehicleId })))
  }
  for (const id of await addOrders('Лапина', 3)) await ask('PUT', `accounts/${accountId}/auto-service-orders/${id}/status`, { Status: OrderStatus.Closed })
  await addOrders('Ежова', 60)
  await addOrders('Белых', 60)
  async function deleteLatest() {
    const latest = await ask<{ Id: string }[]>('GET', `accounts/${accountId}/auto-service-orders?take=3`)
    for (const { Id } of latest) await ask('DELETE', `accounts/${accountId}/auto-service-orders/${Id}`)
  }
  return { chief, deleteLatest }
}

it('a long list is read to its end, whatever was refused or deleted, and comes back as it was left', async () => {
  const page = await openPage()
  const { chief, deleteLatest } = await openBusyShop()
  await signInOn(page, chief)
  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await page.getByText('Показано: 50 из').waitFor()

  await page.route('**/status', (route) => route.fulfill({ status: 400, json: { Status: 400, Errors: ['Заказ занят'] } }))
  await page.getByLabel('Статус заказа').first().selectOption('Ждём запчастей')
  const refusal = page.getByText('Заказ занят')
  await refusal.waitFor()
  // A colleague deletes the three that stand first: all others are still to come.
  await deleteLatest()
  const main = page.getByRole('main')
  const scrollOn = () => main.evaluate((element) => element.scrollTo(0, element.scrollHeight))
  await expect.poll(() => scrollOn().then(() => page.getByText('Всего: 123', { exact: true }).count()), { timeout: 20_000 }).toBe(1)

  // The head and the refusal have stayed in view; other rows begin at their top.
  expect(await isInView(refusal)).toBe(true)
  const byClient = page.getByRole('columnheader', { name: 'Клиент' }).getByRole('button')
  await byClient.press('Enter')
  await page.getByText('Показано: 50 из').waitFor()
  expect(await isInView(page.getByRole('row').nth(1))).toBe(true)

  // Back from a record, in either way, one is where he was.
  await scrollOn()
  await page.getByText('Показано: 100 из').waitFor()
  // The rows far from the view are empty. Until they are drawn, their height is a guess.
  const row = page.locator('tbody tr').nth(80)
  const showInMiddle = () => row.evaluate((element) => element.scrollIntoView({ block: 'center' })).then(() => settle(page))
  await showInMiddle()
  await showInMiddle()
  expect(await page.getByRole('row').count()).toBeLessThan(60)
  const place = await row.boundingBox()
  for (const goBack of [() => page.goBack(), () => page.getByRole('link', { name: 'Отмена' }).click()]) {
    await row.getByRole('link').click()
    await page.getByRole('link', { name: 'Отмена' }).waitFor()
    await goBack()
    await row.waitFor()
    expect(await row.boundingBox()).toEqual(place)
    await expect.poll(() => row.getByRole('link').evaluate((link) => link === document.activeElement)).toBe(true)
  }

  await page.getByRole('button', { name: 'Закрыт', exact: true }).click()
  await page.getByRole('searchbox').fill('Kia')
  await page.getByText(/^Закрыт · \d+ заказ/).waitFor()
  const found = await page.getByRole('row').nth(1).innerText()
  await page.getByRole('row').nth(1).getByRole('link').click()
  await page.getByText('Заказ закрыт').waitFor()
  await page.goBack()
  await page.getByText(/^Закрыт · \d+ заказ/).waitFor()
  expect(await page.getByRole('searchbox').inputValue()).toBe('Kia')
  expect(await page.getByRole('row').nth(1).innerText()).toBe(found)

  // The menu leads to the top of a list that is open, as it is narrowed down.
  await page.getByRole('button', { name: 'Активные' }).click()
  await page.getByRole('searchbox').fill('Ежова')
  await page.getByText(/ · 60 заказов/).waitFor()
  await scrollOn()
  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await expect.poll(() => isInView(page.getByRole('row').nth(1))).toBe(true)
  expect(await page.getByRole('searchbox').inputValue()).toBe('Ежова')
})

const isInView = (place: { boundingBox: () => Promise<{ y: number; height: number } | null> }) =>
  place.boundingBox().then((box) => box !== null && box.y >= 64 && box.y + box.height <= 900)
