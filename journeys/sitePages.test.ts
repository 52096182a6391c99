/*
 * Looks for pages that are wider than the screen, in German with its long words, and for a phone's
 * navigation that leaves the current entry out of sight.
 */
import { expect, it } from 'vitest'
import { audit } from './audit'
import { deskAndPhone, openPage } from './openPage'

it.each(deskAndPhone)('everybody can read what the website says, even in long words, %j', async (device) => {
  const page = await openPage(device)
  for (const path of ['features', 'pricing', 'contacts', 'agreement', 'requisites']) {
    await page.goto(`/de/${path}/`)
    await page.locator('.ready-made').waitFor({ state: 'detached' })
    await audit(page.getByRole('heading', { level: 1 }))
    // Zero means that nothing sticks out sideways. The path is compared along with it so that a
    // failure names the page.
    expect([path, await page.evaluate<number>('document.documentElement.scrollWidth - innerWidth')]).toEqual([path, 0])
  }
})

it('on a phone, the navigation shows the page that is open, however far along it stands', async () => {
  const width = 360
  const page = await openPage({ viewport: { width, height: 740 }, isMobile: true, hasTouch: true })
  await page.goto('/contacts/')
  const current = page.getByRole('banner').getByRole('link', { name: 'Контакты', exact: true })
  await expect
    .poll(async () => {
      // Without a box the sum is 360 + 0, which isn't below 360, so the poll goes on. A link at
      // 250 that is 80 wide ends at 330 and passes.
      const { x = width, width: length = 0 } = (await current.boundingBox()) ?? {}
      return x + length
    })
    .toBeLessThan(width)
})
