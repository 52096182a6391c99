import type { TranslationTable } from '../../records/texts'

// Two hundred addresses, which Russian pages do without.

export const localeTableLoaders = import.meta.glob<TranslationTable>(['./locales/*/*.json', '!**/letters.json'], { import: 'default' })
/** The Russian texts of all messages that the back end sends. */
export const serverMessageLoaders = import.meta.glob<Record<string, string>>('./server-errors.json', { import: 'default' })
