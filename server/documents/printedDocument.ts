/*
 * What a printed document holds. The PDF and the DOCX are both made from this description, so neither says more than
 * the other. Texts stand in it as they were typed.
 */

export interface PrintedDocument {
  /** Heads the first page and stands at the foot of each. */
  title: string
  subtitle?: string
  letterhead?: Letterhead
  content: Block[]
}

/** The shop that hands the document out. */
export interface Letterhead {
  name?: string
  lines: string[]
  logo?: Picture
}

/** A PNG with its printed size in points. */
export interface Picture {
  png: Uint8Array
  width: number
  height: number
}

export type Block = Paragraph | FactColumns | Table | Signatures

export interface Paragraph {
  kind: 'paragraph'
  text: string
  look: 'heading' | 'body' | 'note'
  /** Stands on one page with the block below. */
  staysWithNext?: boolean
}

/** Groups of facts side by side. */
export interface FactColumns {
  kind: 'facts'
  title?: string
  columns: FactGroup[]
}

export interface FactGroup {
  title?: string
  /** Whom or what the facts are about. */
  name?: string
  facts: Fact[]
}

export interface Fact {
  label: string
  /** Without a value there is room to write it in by hand. */
  value?: string
  /** How many lines that takes. */
  lines?: number
}

/** Its head is repeated on every page, and its totals never stand on a page without a row. */
export interface Table {
  kind: 'table'
  title?: string
  columns: Column[]
  rows: Cell[][]
  totals?: Total[]
  /** Its last row and its totals stand on one page with the block below. */
  staysWithNext?: boolean
}

export interface Column {
  title: string
  /** Room for as many signs, or more if a cell needs it: these cells never break. Other columns share what is left. */
  signs?: number
  /** The part of it that a column gets; 1 unless it says otherwise. */
  share?: number
  /** Figures stand at the column's end, below each other. */
  isFigure?: true
}

/** The second text is of less weight: an article number after a part's name. */
export type Cell = string | [text: string, detail: string]

export interface Total {
  label: string
  /** In the last columns. */
  sums: string[]
  isGrand?: boolean
}

/** Places to sign, side by side and never parted, nor from what the parties say of themselves. */
export interface Signatures {
  kind: 'signatures'
  parties?: FactGroup[]
  sides: Side[]
}

export interface Side {
  role: string
  name?: string
  /** Somebody signs for it, and says in what position. */
  isCompany?: boolean
  signature?: Picture
}
