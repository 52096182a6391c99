import { buffer } from 'node:stream/consumers'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { readPdfText } from '../server/testing/documentText'
import { openNewOrder } from './openNewOrder'
import { signIn } from './signIn'

it.each([1440, 390])('the contract carries the requisites, the logo and the text that the shop has just changed, %i pixels wide', async (width) => {
  const page = await signIn('administrator', { viewport: { width, height: 900 } })
  const openTab = (name: string) => page.getByRole('main').getByRole('button', { name, exact: true }).click()
  const save = async () => {
    await page.getByRole('button', { name: 'Сохранить' }).click()
    await page.getByRole('main').getByText('Сохранено').waitFor()
  }

  await page.getByRole('link', { name: 'Документы', exact: true }).first().click()
  await page.getByLabel('Название организации').fill(`ООО «Ширина ${width}»`)
  const logoWidth = Math.round(width / 4)
  const logo = await sharp({ create: { width: logoWidth, height: 60, channels: 3, background: 'teal' } }).webp().toBuffer()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.getByRole('button', { name: 'Заменить' }).click()])
  await chooser.setFiles({ name: 'logo.webp', mimeType: 'image/webp', buffer: logo })
  await page.waitForFunction((expected) => document.querySelector<HTMLImageElement>('img[alt="Логотип"]')?.naturalWidth === expected, logoWidth)
  await save()

  await openTab('Договор')
  await page.getByLabel('Текст договора (разделы 2-9)').fill(`2. ЦЕНА\n2.1. Цена составляет <СУММА>, на экране ${width}.`)
  await save()

  await openNewOrder(page)
  await openTab('Документы')
  const contract = page.getByRole('listitem').filter({ has: page.getByRole('heading', { name: 'Договор' }) })
  const [download] = await Promise.all([page.waitForEvent('download'), contract.getByRole('button', { name: 'PDF' }).click()])
  const pdf = await buffer(await download.createReadStream())
  const text = readPdfText(pdf).replaceAll('\u00a0', ' ')
  expect(text).toContain(`ООО «Ширина ${width}»`)
  expect(text).toContain(`2.1. Цена составляет 0,00 ( ноль ) рублей 00 копеек, на экране ${width}.`)
  expect(pdf.toString('latin1')).toContain(`/Width ${logoWidth}\n/Height 60\n`)
})
