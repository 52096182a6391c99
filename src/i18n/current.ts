import { type LanguageInfo, languageRegistry } from '../../records/languages'

export type PluralForms = Partial<Record<Intl.LDMLPluralRule, string>>
/** Translations by the `textKey` of their Russian source. */
export type TranslationTable = Record<string, string | PluralForms>

/** A Russian message of the back end with variable parts: "Деталь {0} не найдена". */
export interface ServerTemplate {
  source: string
  pattern: RegExp
}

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
