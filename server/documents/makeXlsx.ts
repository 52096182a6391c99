import writeExcelFile, { type CellObject, type Row } from 'write-excel-file/node'
import { clockOf } from '../core/days'
import type { CellKind, Sheet, SheetTable } from './workbook'

/** More than that no cell holds. */
const MOST_SIGNS = 32_767

export const makeXlsx = (sheets: Sheet[]) => writeExcelFile(sheets.map(drawSheet), { fontFamily: 'Arial', fontSize: 10, features: [fitToWidth] }).toBuffer()

/** On paper all columns stand on one page, and the rows take as many pages as they need. */
const fitToWidth = {
  files: {
    transform: {
      'xl/worksheets/sheet{id}.xml': {
        transform: (xml: string) =>
          xml.replace(/<worksheet.*?>/, '$&<sheetPr><pageSetUpPr fitToPage="1"/></sheetPr>').replace('<pageSetup', '$& fitToHeight="0"'),
      },
    },
  },
}

function drawSheet({ name, widths, heading = [], tables, timeZone }: Sheet) {
  const title = heading.map((line, at): Row => [{ ...drawText(line), fontWeight: at === 0 ? 'bold' : undefined }])
  const blocks = [...(title.length ? [title] : []), ...tables.map((table) => drawTable(table, timeZone))]
  return {
    sheet: name,
    orientation: 'landscape' as const,
    columns: widths.map((width) => ({ width })),
    data: blocks.flatMap((rows, at) => (at === 0 ? rows : [[], ...rows])),
    // A table alone on its sheet keeps its head in view.
    stickyRowsCount: blocks.length === 1 ? 1 : undefined,
  }
}

const drawTable = ({ columns, rows }: SheetTable, timeZone?: string): Row[] => [
  columns.map(({ title, kind }) => ({ ...drawText(title), fontWeight: 'bold', align: isFigure(kind) ? 'right' : 'left' })),
  ...rows.map((row) => row.map((value, at) => (value === null ? null : drawCell[columns[at]!.kind](value, timeZone)))),
]

const isFigure = (kind: CellKind) => kind === 'count' || kind === 'sum'

/**
 * The library looks each text up in a plain object, where "constructor" finds what isn't a text and breaks the file. With a
 * sign at its end that never gets into the file, no text is such a name.
 */
const drawText = (text: string | number): CellObject => ({ type: String, value: `${String(text).slice(0, MOST_SIGNS)}\0` })

/** A workbook knows no time zones: the library writes a date as its UTC clock shows it. */
const drawCell: Record<CellKind, (value: string | number, timeZone?: string) => CellObject> = {
  text: drawText,
  count: (value) => ({ type: Number, value }),
  sum: (value) => ({ type: Number, value, format: '#,##0.00;"−"#,##0.00' }),
  day: (value) => ({ type: Date, value: new Date(value), format: 'dd.mm.yyyy', align: 'left' }),
  moment: (value, timeZone) => ({ type: Date, value: new Date(`${clockOf(String(value), timeZone)}Z`), format: 'dd.mm.yyyy hh:mm', align: 'left' }),
}
