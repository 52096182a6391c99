import { useState } from 'react'
import { type DirectoryRow, isChanged, moveRow } from './directoryRows'

export type Directory = ReturnType<typeof useDirectory>

/** A directory as it is edited, beside what the server has of it. */
export function useDirectory(readLoaded: () => DirectoryRow[], nextRowKey: () => string) {
  const [stored, setStored] = useState(readLoaded)
  const [rows, setRows] = useState(stored)

  return {
    rows,
    stored,
    isChanged: isChanged(rows, stored),
    add: () => setRows((known) => [...known, { key: nextRowKey(), id: null, name: '', isActive: true }]),
    change: (key: string, fields: Partial<DirectoryRow>) => setRows((known) => known.map((row) => (row.key === key ? { ...row, ...fields } : row))),
    remove: (key: string) => setRows((known) => known.filter((row) => row.key !== key)),
    move: (from: number, to: number) => setRows((known) => moveRow(known, from, to)),

    /** The server has stored the row as it was sent. What was typed since stays, to be saved the next time. */
    takeStored(sent: DirectoryRow, { Id, Name }: { Id: string; Name: string }) {
      const take = (row: DirectoryRow) => (row.key === sent.key ? { ...row, id: Id, name: row.name === sent.name ? Name : row.name } : row)
      setRows((known) => known.map(take))
      setStored((known) => (known.some((row) => row.key === sent.key) ? known : [...known, sent]).map((row) => (row.key === sent.key ? take(sent) : row)))
    },
    takeDeleted: (key: string) => setStored((known) => known.filter((row) => row.key !== key)),
    /** The server has all rows, in this order. */
    takeOrder: (sent: DirectoryRow[]) => setStored((known) => sent.flatMap(({ key }) => known.filter((row) => row.key === key))),
  }
}
