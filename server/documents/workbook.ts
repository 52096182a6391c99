/* What a workbook holds. Its cells keep their types, so that somebody can go on reckoning with them. */

export interface Sheet {
  name: string
  /** Of the columns, in signs. */
  widths: number[]
  /** Lines above the tables; the first is the title. */
  heading?: string[]
  tables: SheetTable[]
  /** Whose clock its moments show. */
  timeZone?: string
}

export interface SheetTable {
  columns: { title: string; kind: CellKind }[]
  rows: (string | number | null)[][]
}

/** Days come as "YYYY-MM-DD". */
export type CellKind = 'text' | 'count' | 'sum' | 'day' | 'moment'
