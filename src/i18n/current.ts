import { type LanguageInfo, languageRegistry } from '../../records/languages'
import type { ServerTemplate } from './serverTemplates'

/** The tables of a language in the order of merging: where two translate the same text, the later one wins. */
export const namespaces = ['admin', 'auth', 'catalogs', 'clients', 'common', 'finance', 'orders', 'server-errors', 'settings', 'site'] as const
export type Namespace = (typeof namespaces)[number]

export type PluralForms = Partial<Record<Intl.LDMLPluralRule, string>>
/** Translations by the `textKey` of their Russian source. */
export type TranslationTable = Record<string, string | PluralForms>

interface CurrentTranslation {
  language: LanguageInfo
  /** Empty for Russian, which is the source. */
  table: TranslationTable
  serverTemplates: ServerTemplate[]
}

/** What the interface speaks right now. Only the language switch and the loading of tables write it. */
export const current: CurrentTranslation = {
  language: languageRegistry.languages[0],
  table: {},
  serverTemplates: [],
}
