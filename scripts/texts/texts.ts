/*
 * Serves the translator's round trip: "open" writes texts with their translations to a work file,
 * "store" puts the filled ones into the language tables and checks them, and any other action only
 * checks. All three work on one map of Russian texts and their tables, built at the start from the
 * server messages and the texts collected from the sources.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { type LanguageInfo, languageRegistry } from '../../records/languages'
import { type Namespace, textKey } from '../../records/texts'
import serverMessages from '../../src/i18n/server-errors.json'
import { toServerTemplate } from '../../src/i18n/serverTemplates'
import { checkLanguage, isPlural, pluralCategories } from './checkLanguage'
import { collectRefusals, collectShownTexts } from './collectTexts'
import { hasTables, readTables, storeTranslations, type Translation } from './languageTables'

const file = 'texts.json'
/** Each Russian text with its translations by language. */
type OpenedTexts = Record<string, Record<string, Translation>>

const texts = new Map<string, Namespace>(Object.values(serverMessages).map((text) => [text, 'server-errors']))
// Comes second, so that a server message which a screen also shows takes the table of the screen.
for (const [text, table] of collectShownTexts()) texts.set(text, table)

const [action, ...options] = process.argv.slice(2)
const targets = languageRegistry.languages.filter(({ code }) => code !== languageRegistry.default)
/**
 * Codes that are no target are ignored; if none is left, "open" takes all targets.
 */
const named = targets.filter(({ code }) => options.includes(code))

if (action === 'open') open(named.length ? named : targets, options.includes('missing'))
else if (action === 'store') store()
else check()

function open(languages: LanguageInfo[], onlyMissing: boolean) {
  const opened: OpenedTexts = {}
  for (const { code, locale } of languages) {
    const translated = Object.assign({}, ...readTables(code).values()) as Record<string, Translation>
    for (const text of texts.keys()) {
      const translation = translated[textKey(text)]
      if (translation && onlyMissing) continue
      // Adds this language to those already opened for the text. A plural text without a
      // translation gets an empty form per category, such as one and other for German.
      opened[text] = { ...opened[text], [code]: translation || (isPlural(text) ? emptyForms(locale) : '') }
    }
  }
  writeFileSync(file, JSON.stringify(opened, null, 2) + '\n')
  console.log(`${file} holds ${Object.keys(opened).length} texts. Once they are translated: npm run texts store`)
}

function emptyForms(locale: string) {
  return Object.fromEntries(pluralCategories(locale).map((category) => [category, '']))
}

function store() {
  const opened = Object.entries(JSON.parse(readFileSync(file, 'utf8')) as OpenedTexts)
  for (const { code } of targets) {
    // What is still empty is dropped before storing, so it can't replace a row that a table
    // already has.
    const translations = opened.flatMap(([text, { [code]: translation }]) => (isFilled(translation) ? [[text, translation] as const] : []))
    if (translations.length) storeTranslations(code, new Map(translations), (text) => texts.get(text) ?? 'common')
  }
  check()
}

/**
 * Plural forms count only when all are filled: { one: "{n} Auftrag", other: "" } isn't stored.
 */
function isFilled(translation: Translation | undefined): translation is Translation {
  return typeof translation === 'object' ? Object.values(translation).every(Boolean) : Boolean(translation)
}

function check() {
  const unknown = [...collectRefusals()].filter((refusal) => !isRecognised(refusal))
  const faults = [
    ...unknown.map(numberParts).map((message) => `src/i18n/server-errors.json lacks "${textKey(message)}": ${JSON.stringify(message)}`),
    // A language without tables isn't offered yet.
    ...targets.filter(({ code }) => hasTables(code)).flatMap((language) => checkLanguage(language, texts.keys())),
  ]
  // Setting the exit code, rather than exiting, lets the whole list be printed first.
  if (faults.length === 0) return
  console.log(faults.join('\n'))
  process.exitCode = 1
}

/**
 * Numbers the gaps from zero, the way the message file writes them: "{} из {}" becomes "{0} из
 * {1}".
 */
function numberParts(refusal: string): string {
  let number = 0
  return refusal.replace(/\{\}/g, () => `{${number++}}`)
}

/** Whether the client will find the translation of a refusal, in which variable parts read "{}". */
function isRecognised(refusal: string): boolean {
  const { pattern } = toServerTemplate(refusal)
  // Tries the patterns both ways, because either side may have a variable part where the other has
  // fixed words.
  return texts.has(refusal) || Object.values(serverMessages).some((message) => toServerTemplate(message).pattern.test(refusal) || pattern.test(message))
}
