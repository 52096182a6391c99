import { namespaces, type PluralForms, textKey } from '../../records/texts'
import { localeTableLoaders } from './tableLoaders'

/** Gives a test a language with these translations, each under its Russian source. */
export function provideTables(code: string, texts: Record<string, string | PluralForms> = {}) {
  for (const namespace of namespaces) localeTableLoaders[`./locales/${code}/${namespace}.json`] = async () => ({})
  provideTable(code, 'common', texts)
}

export function provideTable(code: string, namespace: string, texts: Record<string, string | PluralForms>) {
  const table = Object.fromEntries(Object.entries(texts).map(([source, text]) => [textKey(source), text]))
  localeTableLoaders[`./locales/${code}/${namespace}.json`] = async () => table
}

/** The texts of this language arrive when the returned function is called. */
export function provideSlowTables(code: string): () => void {
  provideTables(code)
  let arrive!: () => void
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve
  })
  localeTableLoaders[`./locales/${code}/site.json`] = () => arrival.then(() => ({}))
  return arrive
}
