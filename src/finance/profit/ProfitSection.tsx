import { IconChevronDown } from '@tabler/icons-react'
import { type ReactNode, useMemo, useState } from 'react'
import type { ProfitReport } from '../../../records/finance'
import { translate } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { Row, Table } from '../../ui/lists/table'
import { LinesFrame, useReportLines } from '../reports/ReportLines'
import type { ShownReport } from '../reports/useReport'

export interface ProfitSectionProps<Line> extends LinesProps<Line> {
  title: string
  /** Else there is room for cards alone, and the section is folded until somebody wants to see them. */
  asTable: boolean
  /** The content of a line's card, and of the one after the last line. */
  card: (line: Line) => ReactNode
  total: ReactNode
}

interface LinesProps<Line> {
  report: ShownReport<ProfitReport, object>
  /** Under which the back end lists the lines. */
  list: 'parts' | 'services' | 'master-works'
  /** How many there are. */
  count: number
  /** The cells of the table's head, of a line, and of the totals below. */
  head: ReactNode
  row: (line: Line) => ReactNode
  foot: ReactNode
}

/** A part of the report: its lines, and their totals as the server has reckoned them. */
export function ProfitSection<Line extends { Id: string }>({ title, asTable, card, total, ...table }: ProfitSectionProps<Line>) {
  const [isOpen, setIsOpen] = useState(false)
  if (asTable) {
    return (
      <section className="flex flex-col gap-2">
        <CardTitle>{title}</CardTitle>
        {table.count === 0 ? <NoDataBox /> : <LineTable title={title} {...table} />}
      </section>
    )
  }
  return (
    <section className="flex flex-col gap-3">
      <h2>
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
          className="flex min-h-control w-full items-center justify-between gap-3 text-start text-base font-semibold"
        >
          {title}
          <IconChevronDown size={18} stroke={1.75} aria-hidden className={`shrink-0 text-muted ${isOpen ? 'rotate-180' : ''}`} />
        </button>
      </h2>
      {isOpen && (table.count === 0 ? <NoDataBox /> : <LineCards {...table} card={card} total={total} />)}
    </section>
  )
}

const NoDataBox = () => <Card className="py-4 text-center text-muted">{translate('Нет данных')}</Card>

/** A long one scrolls by itself, between its head and its totals: the next section stays within reach. */
function LineTable<Line extends { Id: string }>({ title, report, list, count, head, row, foot }: LinesProps<Line> & { title: string }) {
  const lines = useReportLines<Line>(`profit-report/${list}`, report)
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- whoever works by keyboard scrolls it once it has the focus
    <section aria-label={title} tabIndex={0} className="table-frame max-h-[70dvh]">
      <LinesFrame of={lines} count={count}>
        <Table>
          <thead className="sticky top-0 z-1 bg-surface shadow-[0_1px_var(--line)] [&_th]:py-2 [&_th]:align-baseline">
            <tr>{head}</tr>
          </thead>
          <tbody>
            {lines.items.map((line) => (
              <Row key={line.Id}>
                <Drawn line={line} draw={row} />
              </Row>
            ))}
          </tbody>
          {lines.shownCount > 0 && (
            <tfoot className="sticky bottom-0 z-1 bg-surface font-semibold shadow-[0_-1px_var(--line)]">
              <tr>{foot}</tr>
            </tfoot>
          )}
        </Table>
      </LinesFrame>
    </section>
  )
}

function LineCards<Line extends { Id: string }>({ report, list, count, card, total }: Pick<ProfitSectionProps<Line>, 'report' | 'list' | 'count' | 'card' | 'total'>) {
  const lines = useReportLines<Line>(`profit-report/${list}`, report)
  return (
    <>
      <LinesFrame of={lines} count={count}>
        <ul className="flex flex-col gap-3">
          {lines.items.map((line) => (
            <li key={line.Id}>
              <Card className="p-3">
                <Drawn line={line} draw={card} />
              </Card>
            </li>
          ))}
        </ul>
      </LinesFrame>
      <Card className="border-faint p-3">{total}</Card>
    </>
  )
}

interface DrawnProps<Line> {
  line: Line
  draw: (line: Line) => ReactNode
}

/** The lines that are there aren't drawn anew when further ones come. */
function Drawn<Line>({ line, draw }: DrawnProps<Line>) {
  return useMemo(() => draw(line), [line, draw])
}
