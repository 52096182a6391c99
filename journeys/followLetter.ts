import { readdir, readFile } from 'node:fs/promises'
import path from 'node:path'
import type { Page } from 'playwright-core'
import { inject, vi } from 'vitest'

/** Opens the link in the latest letter to this address, once it has come. */
export async function followLetter(page: Page, receiver: string) {
  const { outbox } = inject('application')
  const link = await vi.waitFor(
    async () => {
      const files = (await readdir(outbox)).filter((name) => name.endsWith('.txt')).toSorted()
      const letters = await Promise.all(files.map((name) => readFile(path.join(outbox, name), 'utf8')))
      const letter = letters.findLast((text) => text.startsWith(`Кому: ${receiver}\n`))
      return letter!.match(/https?:\S+/)![0]
    },
    { timeout: 20_000 },
  )
  await page.goto(link)
}
