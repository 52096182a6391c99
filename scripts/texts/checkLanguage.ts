/*
 * Compares the tables of one language with the Russian texts in use and returns a line for each
 * fault. Texts and rows meet by textKey; missing rows are looked up in the merged tables, while
 * wrong rows are sought table by table so that the message can name the table.
 */
import { isDeepStrictEqual } from 'node:util'
import type { LanguageInfo } from '../../records/languages'
import { textKey } from '../../records/texts'
import { readTables, type Translation } from './languageTables'

/** Names each text that the language lacks, and each row that would show its text wrongly. */
export function checkLanguage({ code, locale }: LanguageInfo, texts: Iterable<string>): string[] {
  const sources = new Map([...texts].map((text) => [textKey(text), text]))
  const tables = readTables(code)
  const translated = new Map<string, Translation>([...tables.values()].flatMap((table) => Object.entries(table)))
  // An empty translation counts as missing too.
  const missing = [...sources].filter(([key]) => !translated.get(key)).map(([, text]) => `${code}: no translation of ${JSON.stringify(text)}`)

  const faulty = [...tables].flatMap(([name, table]) =>
    Object.entries(table).flatMap(([key, translation]) => {
      // A row whose key belongs to none of the given texts has no source here and is passed over.
      const source = sources.get(key)
      const fault = source && translation && findFault(source, translation, locale)
      return fault ? [`${code}/${name}: ${fault} in ${JSON.stringify(translation)}, the translation of ${JSON.stringify(source)}`] : []
    }),
  )
  return [...missing, ...faulty]
}

/**
 * A bar alone is not enough: "TOTP_REQUIRED|Введите код" has one, but no {n} on both sides.
 */
export const isPlural = (source: string) => /\{n\}.*\|.*\{n\}/s.test(source)

export const pluralCategories = (locale: string) => new Intl.PluralRules(locale).resolvedOptions().pluralCategories

export function findFault(source: string, translation: Translation, locale: string): string | undefined {
  if (typeof translation === 'string') return isPlural(source) ? 'one form for all numbers' : findDifference(source, translation)
  const forms = Object.entries(translation)
  // The categories have to be exactly those of the locale, in any order. A set of forms for a
  // source that isn't plural is refused here as well.
  if (!isPlural(source) || !isDeepStrictEqual(forms.map(([category]) => category).toSorted(), pluralCategories(locale).toSorted())) return 'other plural forms'
  // Each form is compared with the first Russian form alone, so each needs its {n}: "ein Auftrag"
  // fails against "{n} заказ".
  return forms.map(([, form]) => findDifference(source.split('|')[0]!, form)).find(Boolean)
}

/** What the screens fill, draw or recognise has to stand in every translation. */
const signs = { 'other placeholders': /\{\w+\}/g, 'other tags': /<\/?\d+\/?>/g, 'another code at the start': /^[A-Z_]+\|/g }

const findDifference = (source: string, translation: string) =>
  Object.entries(signs).find(([, pattern]) => !isDeepStrictEqual(listMatches(source, pattern), listMatches(translation, pattern)))?.[0]

/**
 * Sorted, so that a translation may change the word order, yet repeated signs still count.
 */
const listMatches = (text: string, pattern: RegExp) => (text.match(pattern) ?? []).toSorted()
