import { languageRegistry } from '../records/languages'
import { textKey } from '../records/texts'
import { readTables } from '../scripts/texts/languageTables'

/** Says what a Russian text reads in another language. */
export function textsOf(code: string) {
  if (code === languageRegistry.default) return (text: string) => text
  const translations = Object.assign({}, ...readTables(code).values()) as Record<string, unknown>
  return function say(text: string): string {
    const translation = translations[textKey(text)]
    if (typeof translation !== 'string') throw new Error(`Nothing says "${text}" in ${code}`)
    return translation
  }
}
