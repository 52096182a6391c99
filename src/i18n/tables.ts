import { languageRegistry } from '../../records/languages'
import { namespaces, type TranslationTable } from '../../records/texts'
import { current } from './current'
import { toServerTemplates } from './serverTemplates'

/** Russian is the source and has no tables. */
const languageTables = new Map<string, Promise<TranslationTable>>([[languageRegistry.default, Promise.resolve({})]])

/** All texts of a language, fetched once. After a failure the next call tries again. */
export function loadLanguageTables(code: string): Promise<TranslationTable> {
  let table = languageTables.get(code)
  if (!table) {
    table = fetchLanguageTables(code)
    table.catch(() => languageTables.delete(code))
    languageTables.set(code, table)
  }
  return table
}

async function fetchLanguageTables(code: string): Promise<TranslationTable> {
  const { localeTableLoaders, serverMessageLoaders } = await import('./tableLoaders')
  const [serverMessages, tables] = await Promise.all([
    // Without them the back end's messages are still found by their exact text.
    fetchWith(serverMessageLoaders, './server-errors.json').catch(() => ({})),
    Promise.all(namespaces.map((namespace) => fetchWith(localeTableLoaders, `./locales/${code}/${namespace}.json`))),
  ])
  current.serverTemplates = toServerTemplates(Object.values(serverMessages))

  const merged: TranslationTable = {}
  for (const table of tables) Object.assign(merged, table)
  return merged
}

async function fetchWith<Table>(loaders: Record<string, () => Promise<Table>>, path: string): Promise<Table> {
  const load = loaders[path]
  if (!load) throw new Error(`There is no ${path}`)
  return load()
}
