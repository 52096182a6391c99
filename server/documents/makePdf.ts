import type { Content } from 'pdfmake'
import { pdfmake } from './pdfmake'
import type { Block, Cell, Fact, FactColumns, FactGroup, Letterhead, Paragraph, Picture, PrintedDocument, Signatures, Table } from './printedDocument'
import { closeSlices, write } from './textRuns'
import { color, columnWidths, isWide, labelWidth, page, printable, signatureHint, size, space, spaceAbove, textWidth, widthOfColumn } from './typography'

export function makePdf({ title, subtitle, letterhead, content }: PrintedDocument) {
  closeSlices()
  return pdfmake
    .createPdf({
      pageSize: page,
      pageMargins: [page.left, page.top, page.right, page.bottom],
      info: { title: printable(title), author: letterhead?.name && printable(letterhead.name) },
      language: 'ru',
      displayTitle: true,
      defaultStyle: { font: 'Text', fontSize: size.body, color: color.ink },
      content: [
        ...(letterhead ? [drawLetterhead(letterhead)] : []),
        { text: write(title), fontSize: size.title, bold: true },
        ...(subtitle ? [{ text: write(subtitle), color: color.muted }] : []),
        ...drawBlocks(content),
      ],
      footer: (number, pages) => ({
        columns: [{ text: write(title), width: textWidth - 80 }, { text: `Страница ${number} из ${pages}`, alignment: 'right', width: 80 }],
        fontSize: size.caption,
        color: color.muted,
        margin: [page.left, 16, page.right, 0],
      }),
    })
    .getBuffer()
}

function drawLetterhead({ name, lines, logo }: Letterhead): Content {
  const texts = [...(name ? [{ text: write(name), fontSize: size.heading, bold: true }] : []), ...lines.map((line) => ({ text: write(line), fontSize: size.note }))]
  const picture = logo ? [{ stack: [drawPicture(logo)], margin: [0, 0, 0, isWide(logo) ? 8 : 0] }] : []
  const cells = logo && !isWide(logo) ? [picture, texts] : [[...picture, ...texts]]
  return {
    table: { widths: cells.length > 1 ? [logo!.width, '*'] : ['*'], body: [cells.map((stack) => ({ stack }))] },
    layout: { ...plain, hLineWidth: (line: number) => line * 0.5, paddingLeft: (column: number) => column * space.logo, paddingBottom: () => 8 },
    margin: [0, 0, 0, 12],
  }
}

interface Placed {
  block: Block
  above: number
}

function drawBlocks(blocks: Block[]): Content[] {
  const wholes: [Placed, ...Placed[]][] = []
  blocks.forEach((block, at) => {
    const previous = blocks[at - 1]
    const placed = { block, above: spaceAbove(block, previous) }
    if (previous && 'staysWithNext' in previous && previous.staysWithNext) wholes.at(-1)!.push(placed)
    else wholes.push([placed])
  })
  return wholes.map(drawWhole)
}

/** Draws blocks that have to stay on one page. A table holds what follows it at its own end. */
function drawWhole([first, ...others]: [Placed, ...Placed[]]): Content {
  const below = others.map((each) => draw(each))
  return first.block.kind === 'table' ? draw(first, below) : { stack: [draw(first), ...below], unbreakable: below.length > 0 }
}

const draw = ({ block, above }: Placed, below?: Content[]): Content => ({ stack: [drawBlock(block, below)], margin: [0, above, 0, 0] })

function drawBlock(block: Block, below?: Content[]): Content {
  switch (block.kind) {
    case 'paragraph':
      return drawParagraph(block)
    case 'facts':
      return drawFacts(block)
    case 'table':
      return drawTable(block, below)
    case 'signatures':
      return drawSignatures(block)
  }
}

/** Longer ones may run over a page end. Shorter ones stay whole, or a single word could head the next page. */
const WHOLE_PARAGRAPH_SIGNS = 1000

/** An empty line keeps its height. */
const drawParagraph = ({ text, look }: Paragraph): Content => ({
  text: write(text || '\u00a0'),
  fontSize: size[look],
  bold: look === 'heading',
  unbreakable: text.length < WHOLE_PARAGRAPH_SIGNS,
})

const drawHeading = (title: string): Content => ({ text: write(title), fontSize: size.heading, bold: true, margin: [0, 0, 0, 3] })

const drawFacts = ({ title, columns }: FactColumns): Content => ({ stack: [...(title ? [drawHeading(title)] : []), drawFactGroups(columns)] })

/** With given widths: a column that sets its own would grow with a long word. */
const drawFactGroups = (groups: FactGroup[]): Content => ({ columns: groups.map((group) => drawFactGroup(group, widthOfColumn(groups.length))), columnGap: space.columns })

function drawFactGroup({ title, name, facts }: FactGroup, width: number): Content {
  const valuesAt = facts.length ? labelWidth(facts) : 0
  return {
    width,
    stack: [
      ...(title ? [drawHeading(title)] : []),
      ...(name ? [{ text: write(name), bold: true }] : []),
      ...(facts.length ? [{ table: { widths: [valuesAt, width - valuesAt], body: facts.flatMap(drawFact) }, layout: { ...withLinesBelow, paddingTop: () => 2 } }] : []),
    ],
  }
}

function drawFact({ label, value, lines = 1 }: Fact): Content[][] {
  if (value !== undefined) return [[{ text: write(label), color: color.muted }, { text: write(value) }]]
  return Array.from({ length: lines }, (_, at) => [{ text: at ? '' : write(label), color: color.muted, margin: [0, 6, 0, 0] }, { text: '', border: lineBelow }])
}

function drawTable(table: Table, below: Content[] = []): Content {
  const { title, columns, rows, totals = [] } = table
  const last = columns.length - 1
  const alignment = (at: number) => (columns[at]!.isFigure ? 'right' : 'left')
  const heads = [
    ...(title ? [spanOver(columns.length, drawHeading(title))] : []),
    columns.map((column, at) => ({ text: write(column.title), fontSize: size.caption, color: color.muted, alignment: alignment(at) })),
  ]
  const lines = rows.map((row) => row.map((cell, at) => ({ text: writeCell(cell), alignment: alignment(at) })))
  const sums = totals.map((total) => {
    const look = { bold: total.isGrand, alignment: 'right' }
    return [...spanOver(columns.length - total.sums.length, { text: write(total.label), ...look }), ...total.sums.map((sum) => ({ text: sum, ...look }))]
  })
  const headRows = rows.length ? heads.length : 0
  const firstTotal = headRows + lines.length
  const end = firstTotal + sums.length
  const body = [...(headRows ? heads : []), ...lines, ...sums, ...(below.length ? [spanOver(columns.length, { stack: below })] : [])]
  // The library keeps rows on one page that share a cell. This empty one, in a column without a width, ties all that follows to the last line.
  const lastLine = Math.max(0, firstTotal - 1)
  const clasp = { text: '', rowSpan: body.length - lastLine }
  const isEdge = (line: number) => line === headRows || line === firstTotal
  return {
    table: {
      headerRows: headRows,
      keepWithHeaderRows: 1,
      dontBreakRows: true,
      widths: [...columnWidths(table).map((width, at) => width - (at === 0 || at === last ? 1 : 2) * space.cell), 0],
      body: body.map((row, at) => [...row, at === lastLine ? clasp : '']),
    },
    layout: {
      ...plain,
      hLineWidth: (line: number) => (isEdge(line) ? 0.8 : line > headRows && line < firstTotal ? 0.4 : 0),
      hLineColor: (line: number) => (isEdge(line) ? color.ink : color.line),
      paddingLeft: (column: number) => (column === 0 || column > last ? 0 : space.cell),
      paddingRight: (column: number) => (column >= last ? 0 : space.cell),
      paddingTop: (row: number) => (row < end ? space.row : 0),
      paddingBottom: (row: number) => (row < end ? space.row : 0),
    },
  }
}

const spanOver = (columns: number, cell: Content): Content[] => [{ ...(cell as object), colSpan: columns }, ...Array<string>(columns - 1).fill('')]

/** Rows keep the lines level, however long the names are. */
function drawSignatures({ parties, sides }: Signatures): Content {
  const rowOf = (cells: Content[]) => [cells[0]!, '', cells[1] ?? '']
  const width = widthOfColumn(2)
  const places = {
    table: {
      widths: [width, space.columns, width],
      heights: (row: number) => (row === 1 ? space.signature : 0),
      body: [
        rowOf(sides.map(({ role, name }) => ({ stack: [{ text: write(role), color: color.muted }, { text: write(name ?? ''), bold: true }] }))),
        rowOf(sides.map(({ signature }) => ({ stack: signature ? [drawPicture(signature)] : [], border: lineBelow }))),
        rowOf(sides.map((side) => ({ text: signatureHint(side), fontSize: size.caption, color: color.muted }))),
      ],
    },
    layout: withLinesBelow,
    margin: [0, space.aboveSignatures, 0, 0],
  }
  return { stack: [...(parties ? [drawFactGroups(parties)] : []), places], unbreakable: true }
}

const drawPicture = ({ png, width, height }: Picture): Content => ({ image: `data:image/png;base64,${Buffer.from(png).toString('base64')}`, width, height })

/** A table without lines and spaces of its own. */
const plain = {
  hLineWidth: () => 0,
  hLineColor: () => color.muted,
  vLineWidth: () => 0,
  paddingLeft: () => 0,
  paddingRight: () => 0,
  paddingTop: () => 0,
  paddingBottom: () => 0,
}
/** A line to write on, below those cells that ask for it. */
const withLinesBelow = { ...plain, defaultBorder: false, hLineWidth: () => 0.5 }
const lineBelow = [false, false, false, true]

const writeCell = (cell: Cell) =>
  typeof cell === 'string' ? write(cell) : [...write(cell[0]), ...write(`  ${cell[1]}`).map((run) => ({ ...run, fontSize: size.note, color: color.muted }))]
