import { type LanguageInfo, languageRegistry } from '../../records/languages'
import type { TranslationTable } from '../../records/texts'
import type { ServerTemplate } from './serverTemplates'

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
