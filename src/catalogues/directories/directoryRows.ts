import { translate } from '../../i18n/translate'

/** A record of an ordered directory, as its page edits it. */
export interface DirectoryRow {
  key: string
  /** Null until it is stored. */
  id: string | null
  /** As typed. */
  name: string
  isActive: boolean
}

/** Whether there is something to save; the order counts, too. */
export const isChanged = (rows: DirectoryRow[], stored: DirectoryRow[]) =>
  rows.length !== stored.length ||
  rows.some((row, at) => row.id !== stored[at]!.id || row.name !== stored[at]!.name || row.isActive !== stored[at]!.isActive)

/** Takes the row out and puts it in at its new place. */
export function moveRow(rows: DirectoryRow[], from: number, to: number): DirectoryRow[] {
  const others = rows.toSpliced(from, 1)
  return others.toSpliced(to, 0, rows[from]!)
}

/** What keeps the directory from being saved: the first row without a name of its own. */
export function findFault(rows: DirectoryRow[]): string | undefined {
  const names = rows.map((row) => row.name.trim())
  for (const [at, name] of names.entries()) {
    if (!name) return translate('Пустое имя в строке {n}', { n: at + 1 })
    const isTaken = names.slice(0, at).some((earlier) => earlier.toLowerCase() === name.toLowerCase())
    if (isTaken) return translate('Повторяющееся имя: «{name}»', { name })
  }
  return undefined
}
