/*
 * All texts are written in Russian. `src/i18n/locales` holds their translations by language: the client loads a language's
 * tables when it is chosen, and the server reads them for its letters.
 */

/** The tables of a language that the client loads, in the order of merging: where two translate the same text, the later one wins. */
export const namespaces = ['admin', 'auth', 'catalogs', 'clients', 'common', 'finance', 'orders', 'server-errors', 'settings', 'site'] as const
/** What the server alone writes stands apart. */
export const allNamespaces = [...namespaces, 'letters'] as const
export type Namespace = (typeof allNamespaces)[number]

export type PluralForms = Partial<Record<Intl.LDMLPluralRule, string>>
/** Translations by the `textKey` of their Russian source. */
export type TranslationTable = Record<string, string | PluralForms>

export type TextParameters = Record<string, string | number | null | undefined>

/** Puts the values in place of the text's `{name}` placeholders. */
export function fillPlaceholders(text: string, parameters?: TextParameters, show: (value: string) => string = String): string {
  if (!parameters) return text
  return text.replace(/\{(\w+)\}/g, (placeholder, name) => {
    const value = parameters[name]
    return value === null || value === undefined ? placeholder : show(String(value))
  })
}

const textKeys = new Map<string, string>()

/** The key of a Russian text in the translation tables. */
export function textKey(text: string): string {
  let key = textKeys.get(text)
  if (key === undefined) {
    key = hash(text).toString(36)
    textKeys.set(text, key)
  }
  return key
}

/** cyrb53 with seed 0. All translation tables are keyed by it: it can never change. */
function hash(text: string): number {
  let h1 = 0xdeadbeef
  let h2 = 0x41c6ce57
  for (let i = 0; i < text.length; i++) {
    const unit = text.charCodeAt(i)
    h1 = Math.imul(h1 ^ unit, 2654435761)
    h2 = Math.imul(h2 ^ unit, 1597334677)
  }
  h1 = Math.imul(h1 ^ (h1 >>> 16), 2246822507) ^ Math.imul(h2 ^ (h2 >>> 13), 3266489909)
  h2 = Math.imul(h2 ^ (h2 >>> 16), 2246822507) ^ Math.imul(h1 ^ (h1 >>> 13), 3266489909)
  return (h2 & 0x1fffff) * 2 ** 32 + (h1 >>> 0)
}
