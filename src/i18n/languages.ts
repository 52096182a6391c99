import { useSyncExternalStore } from 'react'
import { type LanguageInfo, languageRegistry } from '../../records/languages'
import type { TranslationTable } from '../../records/texts'
import { current } from './current'
import { loadScriptFont } from './scriptFonts'
import { loadLanguageTables } from './tables'
import { isSupportedLanguage, persistLanguage } from './visitorLanguage'

export const { languages, default: DEFAULT_LANGUAGE } = languageRegistry

export const currentLanguage = () => current.language.code

/** For every number, date and time that a screen formats. */
export const currentLocale = () => current.language.locale

const listeners = new Set<() => void>()

function subscribeLanguage(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

/** The current language; the component renders again after every switch. */
export const useLanguage = () => useSyncExternalStore(subscribeLanguage, currentLanguage, currentLanguage)

/** Tables of an earlier choice may arrive after those of a later one: the language asked for last wins. */
let wantedLanguage = DEFAULT_LANGUAGE

/**
 * Ends when the language is in force, and fails when its tables can't be loaded: the former language then stays.
 * `persist` makes it the visitor's stored choice in either case.
 */
export async function setLanguage(code: string, { persist = false } = {}) {
  const language = languages.find((each) => each.code === code) ?? languages[0]
  if (persist) persistLanguage(language.code)
  wantedLanguage = language.code
  if (language === current.language) return

  loadScriptFont(language.code)
  const table = await loadLanguageTables(language.code)
  if (language.code === wantedLanguage) applyLanguage(language, table)
}

function applyLanguage(language: LanguageInfo, table: TranslationTable) {
  current.language = language
  current.table = table
  document.documentElement.lang = language.code
  document.documentElement.dir = language.dir
  for (const listener of listeners) listener()
}

/** The public pages that exist in every language: "/features" in Russian, "/en/features" in English. */
export const sitePagePaths = ['/', '/features', '/pricing', '/contacts', '/agreement', '/requisites']

/** The documentation exists in Russian only. */
export const isDocsPath = (path: string) => path === '/docs' || path.startsWith('/docs/')

export const withoutTrailingSlashes = (path: string) => path.replace(/\/+$/, '') || '/'

/** `lang` is missing, and `path` unchanged, where the address names no language. */
export function splitLanguagePrefix(path: string): { lang?: string; path: string } {
  const [, lang, rest = ''] = /^\/([a-z]{2})(\/.*)?$/s.exec(path) ?? []
  if (lang === DEFAULT_LANGUAGE || !isSupportedLanguage(lang)) return { path }
  return { lang, path: withoutTrailingSlashes(rest) }
}

export function withLanguagePrefix(path: string, code: string): string {
  return code === DEFAULT_LANGUAGE || !isSupportedLanguage(code) ? path : `/${code}${path}`
}

/** A public page's address in the interface language. */
export const localizedPath = (path: string) => withLanguagePrefix(path, currentLanguage())
