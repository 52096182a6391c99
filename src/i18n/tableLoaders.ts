import type { TranslationTable } from '../../records/texts'

// Two hundred addresses, which Russian pages do without.

export const localeTableLoaders = import.meta.glob<TranslationTable>(['./locales/*/*.json', '!**/letters.json'], { base: '../../records', import: 'default' })
/** The Russian texts of all messages that the back end sends. */
export const serverMessageLoaders = import.meta.glob<Record<string, string>>('./serverMessages.json', { import: 'default' })
