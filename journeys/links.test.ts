import { expect, inject, it } from 'vitest'
import { openPage } from './openPage'

it('every link of the website and the guide leads to its page, and every picture is there', async () => {
  const { address: origin } = inject('application')
  /** Each address with the page that was the first to name it. */
  const sources = new Map([['/', '']])
  /** What is wrong, by address. */
  const faults = new Map<string, string>()
  /** Drawn by the application itself, which may know no such page. */
  const screens: string[] = []

  for (const [address, source] of sources) {
    const reply = await fetch(origin + address)
    const text = reply.headers.get('content-type')?.startsWith('text/html') ? await reply.text() : ''
    if (!text) await reply.body?.cancel()
    if (!reply.ok) faults.set(address, `${source} leads there: ${reply.status}`)
    if (text.includes('Скриншот появится позже')) faults.set(address, 'lacks a picture')
    if (text.includes('<div id="root"></div>')) screens.push(address)

    for (const [, found = ''] of text.matchAll(/<(?:a|img)\b[^>]*? (?:href|src)="([^"]+)"/g)) {
      const target = new URL(found.replaceAll('&amp;', '&'), reply.url)
      if (target.origin === origin && !sources.has(target.pathname)) sources.set(target.pathname, address)
    }
  }

  const page = await openPage()
  for (const screen of screens) {
    await page.goto(screen)
    await page.getByRole('heading', { level: 1 }).first().waitFor()
    const { pathname } = new URL(page.url())
    if (pathname !== screen) faults.set(screen, `${sources.get(screen)} leads there, but it ends on ${pathname}`)
  }
  expect([...faults]).toEqual([])
  expect([...sources.keys()]).toContain('/docs/img/orders/list.png')
})
