/*
 * Reads and writes the translations of a language, which lie in one JSON file per namespace. The
 * order of allNamespaces matters: callers merge the tables in it, so a later table wins over an
 * earlier one.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { allNamespaces, type Namespace, type PluralForms, textKey, type TranslationTable } from '../../records/texts'

export type Translation = string | PluralForms

const fileOf = (code: string, name: string) => `src/i18n/locales/${code}/${name}.json`

export const hasTables = (code: string) => existsSync(path.dirname(fileOf(code, 'common')))

/** The tables of a language in the order of merging. */
export function readTables(code: string): Map<Namespace, TranslationTable> {
  // A namespace without a file is left out, so a new language gives an empty map.
  const tables = allNamespaces.filter((name) => existsSync(fileOf(code, name)))
  return new Map(tables.map((name) => [name, JSON.parse(readFileSync(fileOf(code, name), 'utf8')) as TranslationTable]))
}

/** A text that a table holds already stays there. */
export function storeTranslations(code: string, translations: Map<string, Translation>, tableOf: (text: string) => Namespace) {
  const tables = readTables(code)
  for (const [text, translation] of translations) {
    const key = textKey(text)
    // The last table with the key is the one whose row wins in the merge; tableOf decides only for
    // a key that no table has.
    const name = allNamespaces.findLast((each) => key in (tables.get(each) ?? {})) ?? tableOf(text)
    tables.set(name, { ...tables.get(name), [key]: translation })
  }
  mkdirSync(path.dirname(fileOf(code, 'common')), { recursive: true })
  // Writes a file for each namespace, "{}" where there are no rows.
  for (const name of allNamespaces) writeFileSync(fileOf(code, name), JSON.stringify(tables.get(name) ?? {}, null, 2) + '\n')
}
