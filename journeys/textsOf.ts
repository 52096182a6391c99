import { readTables } from '../scripts/texts/languageTables'
import { textKey } from '../src/i18n/translate'

/** Says what a Russian text reads in another language. */
export function textsOf(code: string) {
  const translations = Object.assign({}, ...readTables(code).values()) as Record<string, unknown>
  return (text: string) => String(translations[textKey(text)] ?? text)
}
