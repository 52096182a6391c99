import { translate } from '../../i18n/translate'

/** A record of an ordered directory, as its page edits it. */
export interface DirectoryRow {
  key: string
  /** Null until it is stored. */
  Id: string | null
  /** As typed. */
  Name: string
  IsActive: boolean
}

/** Whether there is something to save; the order counts, too. */
export const isChanged = (rows: DirectoryRow[], stored: DirectoryRow[]) =>
  rows.length !== stored.length ||
  rows.some((row, at) => row.Id !== stored[at]!.Id || row.Name !== stored[at]!.Name || row.IsActive !== stored[at]!.IsActive)

/** Takes the row out and puts it in at its new place. */
export function moveRow(rows: DirectoryRow[], from: number, to: number): DirectoryRow[] {
  const others = rows.toSpliced(from, 1)
  return others.toSpliced(to, 0, rows[from]!)
}

/** What keeps the directory from being saved: the first row without a name of its own. */
export function findFault(rows: DirectoryRow[]): string | undefined {
  const names = rows.map((row) => row.Name.trim())
  for (const [at, name] of names.entries()) {
    if (!name) return translate('Пустое имя в строке {n}', { n: at + 1 })
    const isTaken = names.slice(0, at).some((earlier) => earlier.toLowerCase() === name.toLowerCase())
    if (isTaken) return translate('Повторяющееся имя: «{name}»', { name })
  }
  return undefined
}
