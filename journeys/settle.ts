import type { Page } from 'playwright-core'

/** Waits until the screen shows all that it has asked for. */
export async function settle(page: Page) {
  const isLoading = () => page.evaluate(() => [...document.querySelectorAll('.animate-pulse')].some((bar) => bar.checkVisibility()))
  const read = () => page.evaluate(() => document.body.innerText)
  let former: string
  do {
    former = await read()
    await page.waitForTimeout(150)
  } while ((await isLoading()) || (await read()) !== former)
}
