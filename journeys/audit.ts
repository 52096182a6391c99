import { type AxeResults, source as axe } from 'axe-core'
import type { Locator } from 'playwright-core'
import { expect } from 'vitest'
import type { ThemeKey } from '../src/settings/themes'

/** Once this can be seen, nothing on its page may shut anybody out, be the theme light or dark. */
export async function audit(sign: Locator) {
  await sign.first().waitFor()
  const page = sign.page()
  await page.evaluate(axe)
  // The page forbids to zoom on purpose: the application has text sizes of its own.
  const options = { rules: { 'meta-viewport': { enabled: false } }, resultTypes: ['violations'] }
  for (const theme of ['night', 'default'] satisfies ThemeKey[]) {
    const { violations } = await page.evaluate<AxeResults>(`document.documentElement.dataset.theme = '${theme}'; axe.run(${JSON.stringify(options)})`)
    const faults = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical')
    expect(faults.map(({ help, nodes }) => [help, ...nodes.map(({ html }) => html)])).toEqual([])
  }
}
