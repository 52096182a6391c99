import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { afterAll, beforeEach, expect, vi } from 'vitest'
import { settings } from '../core/settings'

let folder: string

/** Lets the tests of a file send letters, into a folder of their own. */
export function useOutbox() {
  beforeEach(async () => {
    folder ??= await mkdtemp(path.join(tmpdir(), 'letters-'))
    settings.mailOutbox = folder
  })
  afterAll(() => rm(folder, { recursive: true }))
}

/** The tokens of the links in the letters to an address, oldest first, once there are as many: they leave after the reply. */
export const waitForTokens = (receiver: string, count: number) =>
  vi.waitFor(async () => {
    const letters = await lettersTo(receiver)
    expect(letters).toHaveLength(count)
    return letters.map((letter) => letter.match(/\?token=(\S+)/)![1]!)
  })

export async function lettersTo(receiver: string) {
  const files = (await readdir(folder)).filter((name) => name.endsWith('.txt')).toSorted()
  const letters = await Promise.all(files.map((name) => readFile(path.join(folder, name), 'utf8')))
  return letters.filter((letter) => letter.startsWith(`Кому: ${receiver}\n`))
}
