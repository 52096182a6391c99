import { expect, it } from 'vitest'
import { audit } from './audit'
import { deskAndPhone, openPage } from './openPage'

it.each(deskAndPhone)('everybody can read what the website says, even in long words, %j', async (device) => {
  const page = await openPage(device)
  for (const path of ['features', 'pricing', 'contacts', 'agreement', 'requisites']) {
    await page.goto(`/de/${path}/`)
    await page.locator('.ready-made').waitFor({ state: 'detached' })
    await audit(page.getByRole('heading', { level: 1 }))
    expect([path, await page.evaluate<number>('document.documentElement.scrollWidth - innerWidth')]).toEqual([path, 0])
  }
})
