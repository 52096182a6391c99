import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { signIn } from './signIn'

interface Photo {
  text: string
  tiltDegrees?: number
  /** How far the brightness of a pixel may stray, of 255. */
  grain?: number
  /** Framed, with the region and the country at the end. */
  plateRegion?: string
  /** Cut down to the plate. */
  isCropped?: boolean
}

const takePhoto = async (page: Page, photo: Photo) => ({
  name: 'photo.jpg',
  mimeType: 'image/jpeg',
  buffer: Buffer.from(await page.evaluate(drawPhoto, photo), 'base64'),
})

/** Runs in the browser. */
function drawPhoto({ text, tiltDegrees = 0, grain = 0, plateRegion, isCropped }: Photo): string {
  const canvas = Object.assign(document.createElement('canvas'), isCropped ? { width: 1080, height: 260 } : { width: 1600, height: 1200 })
  const context = canvas.getContext('2d')!
  const write = (written: string, x: number, y: number, size: number) => {
    context.font = `bold ${size}px sans-serif`
    context.fillText(written, x, y)
  }
  context.fillStyle = '#999'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.translate(canvas.width / 2, canvas.height / 2)
  context.rotate((tiltDegrees * Math.PI) / 180)
  context.fillStyle = 'white'
  context.fillRect(-600, -120, 1200, 240)
  context.fillStyle = 'black'
  if (plateRegion) {
    context.lineWidth = 8
    context.strokeRect(-520, -112, 1040, 224)
    context.strokeRect(265, -112, 255, 224)
    write(text, -480, 70, 170)
    write(plateRegion, 310, 20, 120)
    write('RUS', 325, 90, 44)
  } else {
    write(text, -550, 25, 70)
  }
  const pixels = context.getImageData(0, 0, canvas.width, canvas.height)
  pixels.data.forEach((brightness, index) => {
    if (index % 4 < 3) pixels.data[index] = brightness + Math.sin(index ** 2) * grain
  })
  context.putImageData(pixels, 0, 0)
  return canvas.toDataURL('image/jpeg').split(',')[1]!
}

it('a VIN and a number plate are read off photos, which stay in the browser', async () => {
  const page = await signIn()
  const origins = new Set<string>()
  page.on('request', (request) => origins.add(new URL(request.url()).origin))
  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await page.getByRole('button', { name: 'Добавить', exact: true }).first().click()

  async function scan(button: string, photo: Photo) {
    await page.getByRole('button', { name: button }).click()
    const dialog = page.getByRole('dialog', { name: button })
    await dialog.getByLabel('Добавить фото').setInputFiles(await takePhoto(page, photo))
    await dialog.getByRole('button', { name: 'Распознать' }).click()
    await dialog.waitFor({ state: 'detached' })
  }

  const vin = page.getByLabel('VIN', { exact: true })
  for (const photo of [
    { text: 'XTA210990Y2696969' },
    { text: 'VIN XW8AD2NE7JH104729' },
    { text: 'Z94C241BBKR169526', tiltDegrees: -7 },
    { text: 'WVWZZZ1KZAW123456', grain: 60 },
  ]) {
    await scan('Сканирование VIN', photo)
    expect(await vin.inputValue()).toBe(photo.text.replace('VIN ', ''))
  }
  for (const [photo, plate] of [
    [{ text: 'M771TY', plateRegion: '26', tiltDegrees: 3 }, 'М771ТУ26'],
    [{ text: 'K305AB', plateRegion: '77', isCropped: true }, 'К305АВ77'],
  ] as const) {
    await scan('Сканирование госномера', photo)
    expect(await page.getByLabel('Гос. №').inputValue()).toBe(plate)
  }
  expect([...origins]).toEqual([new URL(page.url()).origin])
})
