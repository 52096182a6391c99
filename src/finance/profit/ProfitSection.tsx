import { IconChevronDown } from '@tabler/icons-react'
import { type ReactNode, useState } from 'react'
import { translate } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { LoadMoreSentinel } from '../../ui/lists/LoadMoreSentinel'
import { Row, Table } from '../../ui/lists/table'
import { useDrawnRows } from '../../ui/lists/useDrawnRows'

interface ProfitSectionProps<Line> extends LinesProps<Line> {
  title: string
  /** Else there is room for cards alone, and the section is folded until somebody wants to see them. */
  asTable: boolean
  /** The content of a line's card, and of the one after the last line. */
  card: (line: Line) => ReactNode
  total: ReactNode
}

interface LinesProps<Line> {
  lines: Line[]
  /** The cells of the table's head, of a line, and of the totals below. */
  head: ReactNode
  row: (line: Line) => ReactNode
  foot: ReactNode
}

/** A part of the report: its lines, and their totals as the server has reckoned them. */
export function ProfitSection<Line>({ title, asTable, card, total, ...table }: ProfitSectionProps<Line>) {
  const [isOpen, setIsOpen] = useState(false)
  if (asTable) {
    return (
      <section className="flex flex-col gap-2">
        <CardTitle>{title}</CardTitle>
        {table.lines.length === 0 ? <NoDataBox /> : <LineTable title={title} {...table} />}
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
      {isOpen && (table.lines.length === 0 ? <NoDataBox /> : <LineCards lines={table.lines} card={card} total={total} />)}
    </section>
  )
}

const NoDataBox = () => <Card className="py-4 text-center text-muted">{translate('Нет данных')}</Card>

/** A long one scrolls by itself, between its head and its totals: the next section stays within reach. */
function LineTable<Line>({ title, lines, head, row, foot }: LinesProps<Line> & { title: string }) {
  const { drawn, hasMore, drawMore } = useDrawnRows(lines)
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- whoever works by keyboard scrolls it once it has the focus
    <section aria-label={title} tabIndex={0} className="table-frame max-h-[70dvh]">
      <Table>
        <thead className="sticky top-0 z-1 bg-surface shadow-[0_1px_var(--line)] [&_th]:py-2 [&_th]:align-baseline">
          <tr>{head}</tr>
        </thead>
        <tbody>
          {drawn.map((line, at) => (
            <Row key={at}>{row(line)}</Row>
          ))}
        </tbody>
        <tfoot className="sticky bottom-0 z-1 bg-surface font-semibold shadow-[0_-1px_var(--line)]">
          <tr>{foot}</tr>
        </tfoot>
      </Table>
      <LoadMoreSentinel hasMore={hasMore} loading={false} onLoadMore={drawMore} />
    </section>
  )
}

function LineCards<Line>({ lines, card, total }: Pick<ProfitSectionProps<Line>, 'lines' | 'card' | 'total'>) {
  const { drawn, hasMore, drawMore } = useDrawnRows(lines)
  return (
    <>
      <ul className="flex flex-col gap-3">
        {drawn.map((line, at) => (
          <li key={at}>
            <Card className="p-3">{card(line)}</Card>
          </li>
        ))}
      </ul>
      <LoadMoreSentinel hasMore={hasMore} loading={false} onLoadMore={drawMore} />
      <Card className="border-faint p-3">{total}</Card>
    </>
  )
}
