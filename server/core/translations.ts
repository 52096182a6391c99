import { readFileSync } from 'node:fs'
import { languageRegistry } from '../../records/languages'
import { allNamespaces, fillPlaceholders, textKey, type TextParameters, type TranslationTable } from '../../records/texts'

/** Says a Russian text in the language of its reader, with its `{name}` placeholders filled. */
export type Translate = (source: string, parameters?: TextParameters) => string

/** Also for what stays Russian whoever reads it. */
export const inRussian: Translate = (source, parameters) => fillPlaceholders(source, parameters)

const tables = new Map<string, TranslationTable>()

/** Null where nobody has chosen a language. */
export function translateInto(language: string | null): Translate {
  if (!language || language === languageRegistry.default) return inRussian
  const table = tables.get(language) ?? readTables(language)
  tables.set(language, table)
  return (source, parameters) => inRussian((table[textKey(source)] as string | undefined) || source, parameters)
}

const readTables = (language: string): TranslationTable =>
  Object.assign({}, ...allNamespaces.map((name) => JSON.parse(readFileSync(new URL(`../../src/i18n/locales/${language}/${name}.json`, import.meta.url), 'utf8')) as TranslationTable))

/** The client names the language on its screen by our code. What a browser sends by itself, "de-DE,de;q=0.9", says nothing of that. */
export const readLanguage = (acceptLanguage: string | undefined): string =>
  languageRegistry.languages.find(({ code }) => code === acceptLanguage)?.code ?? languageRegistry.default
