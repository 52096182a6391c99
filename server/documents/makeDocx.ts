import {
  AlignmentType,
  BorderStyle,
  Document,
  Footer,
  HeadingLevel,
  ImageRun,
  type IParagraphOptions,
  type IRunOptions,
  type ITableCellOptions,
  LeaderType,
  LineRuleType,
  Packer,
  PageNumber,
  Paragraph,
  Tab,
  Table as Grid,
  TableBorders,
  TableCell,
  TableLayoutType,
  TableRow,
  TabStopType,
  TextRun,
  WidthType,
} from 'docx'
import type { Block, Cell, Fact, FactColumns, FactGroup, Letterhead, Picture, PrintedDocument, Signatures, Table } from './printedDocument'
import { color, columnWidths, isWide, labelWidth, page, printable, signatureHint, size, space, spaceAbove, textWidth, widthOfColumn } from './typography'

/** Nearly every device has it, or a face with the same widths. */
const FONT = 'Arial'

/* The format counts in twentieths of a point, for letters in halves. */
const twips = (points: number) => Math.round(points * 20)
const halves = (points: number) => points * 2
const hex = (name: keyof typeof color) => color[name].slice(1)

export function makeDocx({ title, subtitle, letterhead, content }: PrintedDocument) {
  const document = new Document({
    title: printable(title),
    creator: letterhead?.name && printable(letterhead.name),
    compatibility: { version: 15 },
    styles: {
      default: {
        document: { run: { font: FONT, size: halves(size.body), color: hex('ink'), language: { value: 'ru-RU' } } },
        title: { run: { size: halves(size.title), bold: true } },
        heading1: { run: { size: halves(size.heading), bold: true }, paragraph: { keepNext: true, spacing: { after: twips(3) } } },
      },
      paragraphStyles: [
        { id: 'Note', name: 'Note', basedOn: 'Normal', run: { size: halves(size.note) } },
        { id: 'Hint', name: 'Hint', basedOn: 'Normal', run: { size: halves(size.caption), color: hex('muted') } },
      ],
    },
    sections: [
      {
        properties: {
          page: {
            size: { width: twips(page.width), height: twips(page.height) },
            margin: { left: twips(page.left), top: twips(page.top), right: twips(page.right), bottom: twips(page.bottom), footer: twips(20) },
          },
        },
        footers: { default: drawFooter(title) },
        children: [
          ...(letterhead ? [drawLetterhead(letterhead), drawGap(12)] : []),
          new Paragraph({ heading: HeadingLevel.TITLE, children: write(title) }),
          ...(subtitle ? [new Paragraph({ children: write(subtitle, { color: hex('muted') }) })] : []),
          ...content.flatMap((block, at) => draw(block, spaceAbove(block, content[at - 1]))),
          drawGap(1),
        ],
      },
    ],
  })
  return Packer.toBuffer(document)
}

const drawFooter = (title: string) =>
  new Footer({
    children: [
      new Paragraph({
        style: 'Hint',
        tabStops: [{ type: TabStopType.RIGHT, position: twips(textWidth) }],
        children: [...write(title), new TextRun({ children: [new Tab(), 'Страница ', PageNumber.CURRENT, ' из ', PageNumber.TOTAL_PAGES] })],
      }),
    ],
  })

function drawLetterhead({ name, lines, logo }: Letterhead) {
  const texts = [
    ...(name ? [writeParagraph(name, {}, { size: halves(size.heading), bold: true })] : []),
    ...lines.map((line) => writeParagraph(line, { style: 'Note' })),
  ]
  const picture = logo ? [new Paragraph({ spacing: { after: isWide(logo) ? twips(8) : 0 }, children: [drawPicture(logo)] })] : []
  const cells = logo && !isWide(logo) ? [picture, texts] : [[...picture, ...texts]]
  const logoWidth = cells.length > 1 ? logo!.width + space.logo : 0
  const look = { borders: { bottom: lineOf('muted', 0.5) }, margins: { bottom: twips(8) } }
  return drawGrid([logoWidth, textWidth - logoWidth].slice(-cells.length), [cells.map((children) => ({ ...look, children }))])
}

function draw(block: Block, above: number): (Paragraph | Grid)[] {
  switch (block.kind) {
    case 'paragraph':
      return [writeParagraph(block.text, { ...paragraphLooks[block.look], keepNext: block.staysWithNext, spacing: { before: twips(above) } })]
    case 'facts':
      return [drawGap(above), ...drawFacts(block)]
    case 'table':
      return [drawGap(above), drawTable(block)]
    case 'signatures':
      return [drawGap(above, true), drawSignatures(block)]
  }
}

const paragraphLooks = { heading: { heading: HeadingLevel.HEADING_1 }, body: {}, note: { style: 'Note' } }

/** Tables have no space above them, and without a paragraph between them two would become one. */
const drawGap = (points: number, keepNext = false) => new Paragraph({ keepNext, spacing: { line: twips(points), lineRule: LineRuleType.EXACT } })

const drawHeading = (title: string) => new Paragraph({ heading: HeadingLevel.HEADING_1, children: write(title) })

const drawFacts = ({ title, columns }: FactColumns) => [...(title ? [drawHeading(title)] : []), drawFactGroups(columns)]

function drawFactGroups(groups: FactGroup[]) {
  const width = widthOfColumn(groups.length)
  return drawColumns([groups.map((group) => drawFactGroup(group, width))], groups.length)
}

function drawFactGroup({ title, name, facts }: FactGroup, width: number) {
  const valuesAt = facts.length ? labelWidth(facts) : 0
  return [
    ...(title ? [drawHeading(title)] : []),
    ...(name ? [writeParagraph(name, {}, { bold: true })] : []),
    ...facts.flatMap((fact) => (fact.value === undefined ? drawLinesToFill(fact, valuesAt, width) : drawFact(fact.label, fact.value, valuesAt))),
  ]
}

const drawFact = (label: string, value: string, valueAt: number) =>
  new Paragraph({
    spacing: { before: twips(2) },
    indent: { left: twips(valueAt), hanging: twips(valueAt) },
    children: [...write(label, { color: hex('muted') }), new TextRun({ children: [new Tab()] }), ...write(value)],
  })

/** A label with room behind it to write on. */
const drawLinesToFill = ({ label, lines = 1 }: Fact, from: number, to: number) =>
  Array.from(
    { length: lines },
    (_, at) =>
      new Paragraph({
        spacing: { before: twips(6) },
        tabStops: [
          { type: TabStopType.LEFT, position: twips(from) },
          { type: TabStopType.RIGHT, position: twips(to), leader: LeaderType.UNDERSCORE },
        ],
        children: [...write(at ? '' : label, { color: hex('muted') }), new TextRun({ children: [new Tab(), new Tab()] })],
      }),
  )

function drawTable(table: Table) {
  const { title, columns, rows, totals = [], staysWithNext = false } = table
  const last = columns.length - 1
  const padding = (from: number, to = from) => ({
    left: from > 0 ? twips(space.cell) : 0,
    right: to < last ? twips(space.cell) : 0,
    top: twips(space.row),
    bottom: twips(space.row),
  })
  const alignment = (at: number) => (columns[at]!.isFigure ? AlignmentType.RIGHT : AlignmentType.LEFT)
  const heads: ITableCellOptions[][] = [
    ...(title ? [[{ columnSpan: columns.length, children: [drawHeading(title)] }]] : []),
    columns.map((column, at) => ({
      margins: padding(at),
      borders: { bottom: lineOf('ink', 0.75) },
      children: [new Paragraph({ style: 'Hint', keepNext: true, alignment: alignment(at), children: write(column.title) })],
    })),
  ]
  const lines = rows.map((row, line) => {
    const isLast = line === rows.length - 1
    return row.map((cell, at) => ({
      margins: padding(at),
      borders: { bottom: isLast ? lineOf('ink', 0.75) : lineOf('line', 0.5) },
      children: [writeParagraph(cell, { keepNext: isLast && (staysWithNext || totals.length > 0), alignment: alignment(at) })],
    }))
  })
  const sumRows = totals.map(({ label, sums, isGrand }, line) => {
    const keepNext = staysWithNext || line < totals.length - 1
    const drawText = (text: string) => [new Paragraph({ keepNext, alignment: AlignmentType.RIGHT, children: write(text, { bold: isGrand }) })]
    const firstSum = columns.length - sums.length
    return [
      { columnSpan: firstSum, margins: padding(0, firstSum - 1), children: drawText(label) },
      ...sums.map((sum, at) => ({ margins: padding(firstSum + at), children: drawText(sum) })),
    ]
  })
  return drawGrid(columnWidths(table), [...(rows.length ? heads : []), ...lines, ...sumRows], rows.length ? heads.length : 0)
}

function drawSignatures({ parties, sides }: Signatures) {
  const names = sides.map(({ role, name }) => [
    new Paragraph({ children: write(role, { color: hex('muted') }) }),
    writeParagraph(name ?? '', {}, { bold: true }),
  ])
  const lines = sides.map((side) => [
    new Paragraph({
      spacing: { before: twips(space.signature - (side.signature?.height ?? size.body)) },
      border: { bottom: lineOf('muted', 0.5) },
      children: side.signature ? [drawPicture(side.signature)] : [],
    }),
    new Paragraph({ style: 'Hint', children: write(signatureHint(side)) }),
  ])
  // All programs keep a table's row on one page, so a single row holds everything.
  return drawGrid([textWidth], [[{ children: [...(parties ? [drawFactGroups(parties)] : []), drawGap(space.aboveSignatures), drawColumns([names, lines], 2)] }]])
}

/** Rows of contents side by side, in so many columns. */
function drawColumns(rows: Paragraph[][][], columns: number) {
  const gapBehind = (at: number) => (at < columns - 1 ? space.columns : 0)
  return drawGrid(
    rows[0]!.map((_, at) => widthOfColumn(columns) + gapBehind(at)),
    rows.map((contents) => contents.map((children, at) => ({ children, margins: { right: twips(gapBehind(at)) } }))),
  )
}

/** A table without lines of its own. No page end divides its rows, and the first ones are repeated on every page. */
const drawGrid = (widths: number[], rows: ITableCellOptions[][], headRows = 0) =>
  new Grid({
    width: { size: twips(widths.reduce((all, width) => all + width, 0)), type: WidthType.DXA },
    columnWidths: widths.map(twips),
    layout: TableLayoutType.FIXED,
    borders: TableBorders.NONE,
    margins: { left: 0, right: 0 },
    rows: rows.map((cells, at) => new TableRow({ cantSplit: true, tableHeader: at < headRows, children: cells.map((cell) => new TableCell(cell)) })),
  })

const lineOf = (name: keyof typeof color, points: number) => ({ style: BorderStyle.SINGLE, size: points * 8, color: hex(name) })

/** The library counts in pixels of a screen. */
const drawPicture = ({ png, width, height }: Picture) => new ImageRun({ type: 'png', data: png, transformation: { width: width / 0.75, height: height / 0.75 } })

/** What people have typed reads from the side of its first letter. */
function writeParagraph(typed: Cell, options: IParagraphOptions, ownLook: IRunOptions = {}) {
  const [text, detail] = typeof typed === 'string' ? [typed] : typed
  const rightToLeft = /^\P{L}*[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(text) || undefined
  const look = { ...ownLook, rightToLeft }
  const details = detail === undefined ? [] : write(`  ${detail}`, { ...look, size: halves(size.note), color: hex('muted') })
  // It stays below its heading, as everything else does.
  const direction = rightToLeft && { bidirectional: true, alignment: AlignmentType.END }
  return new Paragraph({ ...options, ...direction, children: [...write(text, look), ...details] })
}

const write = (text: string, look: IRunOptions = {}) =>
  printable(text)
    .split('\n')
    .map((line, at) => new TextRun({ ...look, text: line, break: at ? 1 : undefined }))
