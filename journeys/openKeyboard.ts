import type { Page } from 'playwright-core'

/** Covers the lower end of the window, as a phone's keyboard does. `height` is in pixels. */
export const openKeyboard = (page: Page, height: number) =>
  page.evaluate((covered) => {
    Object.defineProperty(visualViewport, 'height', { value: innerHeight - covered })
    visualViewport!.dispatchEvent(new Event('resize'))
  }, height)
