import type { TranslationTable } from './current'

// Two hundred addresses, which Russian pages do without.

export const localeTableLoaders = import.meta.glob<TranslationTable>('./locales/*/*.json', { import: 'default' })
/** The Russian texts of all messages that the back end sends. */
export const serverMessageLoaders = import.meta.glob<Record<string, string>>('./serverMessages.json', { import: 'default' })
