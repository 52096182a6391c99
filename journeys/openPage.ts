import { type BrowserContextOptions, chromium, type Page } from 'playwright-core'
import { expect, inject, onTestFinished } from 'vitest'

export const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true }
/** For journeys that people make at a desk as well as with a phone in the hand. */
export const deskAndPhone = [{ viewport: { width: 1440, height: 900 } }, phone]

/** Opens a page for a guest: nothing is stored, and no other page shares what will be. */
export async function openPage(options?: BrowserContextOptions): Promise<Page> {
  const browser = await chromium.connect(inject('browser'))
  const context = await browser.newContext({
    baseURL: inject('application').address,
    locale: 'ru-RU',
    viewport: { width: 1440, height: 900 },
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
