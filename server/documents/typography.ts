import type { Block, Cell, Fact, Picture, Side, Table } from './printedDocument'

/* The look that PDF and DOCX share. Measures are in points. */

/** A4, with room on the left to bind it. */
export const page = { width: 595.28, height: 841.89, left: 54, top: 36, right: 40, bottom: 48 }
export const textWidth = page.width - page.left - page.right

export const size = { title: 15, heading: 10, body: 9, note: 8, caption: 7 }
export const color = { ink: '#1b2230', muted: '#5a6271', line: '#c6cbd4' }
export const space = {
  /** Between columns of facts, and beside or below the logo. */
  columns: 24,
  logo: 14,
  /** Beside the texts of a table, and above and below them. */
  cell: 5,
  row: 2.5,
  /** For a signature, and above the places to sign. */
  signature: 40,
  aboveSignatures: 6,
}

/** The space above a block: the lines of a text stand close, and close to their heading. */
export const spaceAbove = (block: Block, previous: Block | undefined) =>
  block.kind === 'paragraph' && block.look !== 'heading' && previous?.kind === 'paragraph' ? 3 : 12

/** Beside the texts of the letterhead a wide logo would be too small to read: it stands above them. */
export const isWide = (logo: Picture) => logo.width > textWidth / 3

export const signatureHint = ({ isCompany }: Side) => `${isCompany ? 'должность, ' : ''}подпись, фамилия`

/** A figure of the body text; letters need about as much. */
const SIGN_WIDTH = size.body * 0.6

export function columnWidths({ columns, rows, totals = [] }: Table): number[] {
  const longestSum = (column: number) => Math.max(0, ...totals.map(({ sums }) => sums.at(column - columns.length)?.length ?? 0))
  const fixed = columns.map(({ signs }, at) => {
    if (signs === undefined) return 0
    const longest = Math.max(signs, longestSum(at), ...rows.map((row) => textOf(row[at]!).length))
    return longest * SIGN_WIDTH + 2 * space.cell
  })
  const rest = textWidth - fixed.reduce((all, width) => all + width, 0)
  const shares = columns.reduce((all, { signs, share = 1 }) => all + (signs === undefined ? share : 0), 0)
  return columns.map(({ signs, share = 1 }, at) => (signs === undefined ? (rest * share) / shares : fixed[at]!))
}

const textOf = (cell: Cell) => (typeof cell === 'string' ? cell : cell.join(' '))

/** One of so many columns of facts or signatures side by side. */
export const widthOfColumn = (columns: number) => (textWidth - space.columns * (columns - 1)) / columns

/** The labels of a group of facts stand in a column of their own. */
export const labelWidth = (facts: Fact[]) => Math.min(130, Math.max(...facts.map(({ label }) => label.length)) * SIGN_WIDTH + 4)

/**
 * Leaves out what has no shape of its own: no font draws it, and a DOCX may not hold it. Keeps "кв. 7" on one line, and the
 * lines and columns of what was pasted from other programs apart.
 */
export const printable = (text: string) =>
  text
    .replace(/\r\n?|[\v\f\u0085\u2028\u2029]/g, '\n')
    .replaceAll('\t', '    ')
    .replace(/[^\P{C}\n]|\p{Variation_Selector}/gu, '')
    .replace(/(?<!\p{L})(\p{L}{1,4}\.) (?=\d)/gu, '$1\u00a0')
