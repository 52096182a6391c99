import { languageRegistry } from '../records/languages'
import { readTables } from '../scripts/texts/languageTables'
import { textKey } from '../src/i18n/translate'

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
