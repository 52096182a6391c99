import { useEditedRecord } from '../../ui/forms/useEditedRecord'
import { type DirectoryRow, isChanged, moveRow } from './directoryRows'

export type Directory = Omit<ReturnType<typeof useDirectory>, 'save'>

/** A directory as it is edited, beside what the server has of it. */
export function useDirectory<Item>(loaded: Item[], toRows: (items: Item[]) => DirectoryRow[], nextRowKey: () => string) {
  const { values: rows, setValues: setRows, stored, save } = useEditedRecord(loaded, toRows)

  return {
    rows,
    isChanged: isChanged(rows, stored),
    save,
    add: () => setRows((known) => [...known, { key: nextRowKey(), Id: null, Name: '', IsActive: true }]),
    change: (key: string, fields: Partial<DirectoryRow>) => setRows((known) => known.map((row) => (row.key === key ? { ...row, ...fields } : row))),
    remove: (key: string) => setRows((known) => known.filter((row) => row.key !== key)),
    move: (from: number, to: number) => setRows((known) => moveRow(known, from, to)),
  }
}
