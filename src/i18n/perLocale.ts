import { currentLocale } from './languages'

/** Keeps a format for as long as the language stays: making one takes a hundred times longer than using it. */
export function perLocale<Format>(make: (locale: string) => Format): () => Format {
  let kept: { locale: string; format: Format } | undefined
  return () => {
    const locale = currentLocale()
    if (kept?.locale !== locale) kept = { locale, format: make(locale) }
    return kept.format
  }
}
