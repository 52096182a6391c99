import { currentLanguage, currentLocale } from './languages'

/**
 * Chromium knows no formats of these languages, or only bare ones (2027-02-01), and writes as the browser's own language
 * does. Where they are spoken, dates and numbers are written as in Russian.
 */
const writtenAsInRussian = ['az', 'be', 'hy', 'ka', 'kk', 'ky', 'tg', 'tk', 'uz']

/** False where months and weekdays have to go by numbers, too. */
export const hasOwnFormats = () => !writtenAsInRussian.includes(currentLanguage())

export const formatLocale = () => (hasOwnFormats() ? currentLocale() : 'ru-RU')

/** Keeps a format for as long as the language stays: making one takes a hundred times longer than using it. */
export function perLocale<Format>(make: (locale: string) => Format): () => Format {
  let kept: { locale: string; format: Format } | undefined
  return () => {
    const locale = formatLocale()
    if (kept?.locale !== locale) kept = { locale, format: make(locale) }
    return kept.format
  }
}
