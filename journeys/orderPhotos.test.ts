import sharp from 'sharp'
import { expect, it } from 'vitest'
import { openNewOrder } from './openNewOrder'
import { signIn } from './signIn'

const makePicture = (color: string) => sharp({ create: { width: 400, height: 300, channels: 3, background: color } }).jpeg().toBuffer()

it('an order gets photos, and gives its documents', async () => {
  const page = await signIn()
  await openNewOrder(page)
  const openTab = (name: string) => page.getByRole('main').getByRole('button', { name, exact: true }).click()

  await openTab('Осмотр')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.getByRole('button', { name: 'Добавить фото' }).click()])
  await chooser.setFiles([
    { name: 'Крыло.jpg', mimeType: 'image/jpeg', buffer: await makePicture('navy') },
    { name: 'Порог.jpg', mimeType: 'image/jpeg', buffer: await makePicture('maroon') },
  ])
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

  await openTab('Документы')
  const [download] = await Promise.all([page.waitForEvent('download'), page.getByRole('button', { name: 'PDF', exact: true }).first().click()])
  expect(download.suggestedFilename()).toMatch(/^Заказ-наряд \d+\.pdf$/)
})
