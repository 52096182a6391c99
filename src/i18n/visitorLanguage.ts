import { languageRegistry } from '../../records/languages'

// The static pages run this file too, without the application around it.

export const isSupportedLanguage = (code: string | null | undefined): code is string =>
  languageRegistry.languages.some((language) => language.code === code)

const STORAGE_KEY = 'velkora_lang'

/** The visitor's own choice. */
export function getStoredLanguage(): string | undefined {
  const choices = [readStorage(), /(?:^|;\s*)lang=([a-z]{2})(?:;|$)/.exec(document.cookie)?.[1]]
  return choices.find(isSupportedLanguage)
}

export function persistLanguage(code: string) {
  if (!isSupportedLanguage(code)) return
  try {
    localStorage.setItem(STORAGE_KEY, code)
  } catch {
    // The cookie carries the choice where storage is closed, as in private windows.
  }
  document.cookie = `lang=${code}; path=/; max-age=31536000; SameSite=Lax`
}

function readStorage(): string | null {
  try {
    return localStorage.getItem(STORAGE_KEY)
  } catch {
    return null
  }
}

/**
 * The language to offer a visitor who has chosen none. Many browsers are left in English everywhere,
 * so English counts only where the time zone points to no other language.
 */
export function detectLang(): string {
  const local = timeZoneLanguage()
  const preferred = (navigator.languages.length > 0 ? navigator.languages : [navigator.language]).filter(Boolean)
  for (const tag of preferred) {
    const base = tag.toLowerCase().split('-', 1)[0] ?? ''
    if (base === 'en' && local) return local
    const code = languageRegistry.browserAliases[base] ?? base
    if (isSupportedLanguage(code)) return code
  }
  return local ?? (preferred.length > 0 ? 'en' : languageRegistry.default)
}

function timeZoneLanguage(): string | undefined {
  const { timeZone } = Intl.DateTimeFormat().resolvedOptions()
  return Object.entries(languageRegistry.timezones).find(([, zones]) => zones.includes(timeZone))?.[0]
}

/** A link may ask for a page just as it is, in the language of its address. */
export const isLanguageKept = (search: string) => new URLSearchParams(search).get('lang') === 'keep'
