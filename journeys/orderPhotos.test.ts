import { setTimeout } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { openNewOrder } from './openNewOrder'
import { deskAndPhone } from './openPage'
import { signIn } from './signIn'

const makePicture = (color: string) => sharp({ create: { width: 400, height: 300, channels: 3, background: color } }).jpeg().toBuffer()

const openTab = (page: Page, name: string) => page.getByRole('main').getByRole('button', { name, exact: true }).click()

async function addPhotos(page: Page, photos: Record<string, string>) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.getByRole('button', { name: 'Добавить фото' }).click()])
  const files = Object.entries(photos).map(async ([name, color]) => ({ name, mimeType: 'image/jpeg', buffer: await makePicture(color) }))
  await chooser.setFiles(await Promise.all(files))
}

it('an order gets photos, and gives its documents', async () => {
  const page = await signIn()
  await openNewOrder(page)
  await openTab(page, 'Осмотр')
  await addPhotos(page, { 'Крыло.jpg': 'navy', 'Порог.jpg': 'maroon' })
  const wing = page.getByRole('button', { name: 'Крыло.jpg', exact: true })
  const sill = page.getByRole('button', { name: 'Порог.jpg', exact: true })
  await sill.waitFor()

  await page.reload()
  await wing.click()
  await page.getByRole('dialog', { name: 'Крыло.jpg' }).waitFor()
  await page.waitForFunction(() => document.querySelector<HTMLImageElement>('dialog img')?.naturalWidth === 400)
  await page.keyboard.press('Escape')

  await wing.hover()
  await page.getByRole('listitem').filter({ has: wing }).getByRole('button', { name: 'Удалить' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).click()
  await wing.waitFor({ state: 'detached' })
  expect(await sill.isVisible()).toBe(true)

  await openTab(page, 'Документы')
  const [download] = await Promise.all([page.waitForEvent('download'), page.getByRole('button', { name: 'PDF', exact: true }).first().click()])
  expect(download.suggestedFilename()).toMatch(/^Заказ-наряд \d+\.pdf$/)
})

it.each(deskAndPhone)('an order that is closed takes along what is still on its way, and stays open to be read', async (device) => {
  const page = await signIn('administrator', device)
  page.on('dialog', (dialog) => dialog.accept())
  await openNewOrder(page)
  await openTab(page, 'Дефектовка')
  await page.route('**/photos?kind=defect', async (route) => {
    if (route.request().method() === 'POST') await setTimeout(1000)
    await route.continue()
  })
  await addPhotos(page, { 'Опора.jpg': 'navy' })
  await page.getByRole('button', { name: 'Добавить дефект' }).click()
  await page.getByLabel('Описание').fill('Люфт шаровой опоры')
  await openTab(page, 'Клиент')
  await page.getByLabel('Примечания').fill('Позвонить в марте')
  await page.getByLabel('Статус заказа').selectOption('Закрыт')
  await page.getByRole('main').getByText('Заказ закрыт — редактирование заблокировано.').waitFor()

  await page.reload()
  await expect.poll(() => page.getByLabel('Примечания').inputValue()).toBe('Позвонить в марте')
  await openTab(page, 'Дефектовка')
  await page.getByText('Люфт шаровой опоры').waitFor()
  await page.getByRole('button', { name: 'Опора.jpg', exact: true }).waitFor()
})
