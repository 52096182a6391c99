import { type BrowserContextOptions, chromium, type Page } from 'playwright-core'
import { expect, inject, onTestFinished } from 'vitest'

export const todayIn = (timeZone: string) => new Date().toLocaleDateString('sv', { timeZone })

/** Beside the service. */
const desk = { viewport: { width: 1440, height: 900 }, isMobile: false, hasTouch: false, timezoneId: 'Europe/Moscow' }
/** Where it is another day at this moment. */
const farAway = ['Pacific/Pago_Pago', 'Pacific/Kiritimati'].find((place) => todayIn(place) !== todayIn(desk.timezoneId))!
export const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, timezoneId: farAway }
/** For journeys that people make at a desk as well as with a phone in the hand. */
export const deskAndPhone = [desk, phone]

/** Opens a page for a guest: nothing is stored, and no other page shares what will be. */
export async function openPage(options?: BrowserContextOptions): Promise<Page> {
  const browser = await chromium.connect(inject('browser'))
  const context = await browser.newContext({
    baseURL: inject('application').address,
    locale: 'ru-RU',
    ...desk,
    ...options,
  })

  // Whatever a journey is about, no script may fail in it, and nothing that the page needs may be refused.
  const faults: string[] = []
  context.on('weberror', (error) => faults.push(String(error.error().stack)))
  context.on('console', (message) => {
    if (message.text().includes('Content Security Policy')) faults.push(message.text())
  })
  onTestFinished(async () => {
    await browser.close()
    expect(faults).toEqual([])
  })
  return context.newPage()
}
