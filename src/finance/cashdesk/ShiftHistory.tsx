import { IconChevronDown } from '@tabler/icons-react'
import { useLayoutEffect, useRef, useState } from 'react'
import type { CashShift } from '../../../records/finance'
import { readPage } from '../../core/readPage'
import { useLoaded } from '../../core/useLoaded'
import { formatDate, formatDateTime } from '../../i18n/formatDate'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { translate } from '../../i18n/translate'
import { Badge } from '../../ui/Badge'
import { Card, Kicker } from '../../ui/Card'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { Muted } from '../../ui/feedback/Muted'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { Pager } from '../../ui/lists/Pager'
import { Cell, HeaderCell, Row, Table, TableWrap } from '../../ui/lists/table'
import { useRoomForTable } from '../../ui/lists/useRoomForTable'
import { NoValue } from '../../ui/NoValue'
import { CardFigure, CardFigures } from '../CardFigures'
import { formatDiscrepancy, signedAmount } from './cashAmounts'
import { CashOperationTypeBadge } from './CashOperationTypeBadge'

const SHIFTS_ON_PAGE = 10

/** The shifts page by page, the latest first. */
export function useShiftHistory(path: string) {
  const [page, setPage] = useState(1)
  const pager = useRef<HTMLDivElement>(null)
  const pagerTop = useRef<number>(undefined)
  const loaded = useLoaded(`${path}/shifts?page=${page}&pageSize=${SHIFTS_ON_PAGE}`, translate('Ошибка загрузки данных'), { read })
  const shownPage = loaded.data && page

  async function read(address: string) {
    const reply = await readPage<CashShift>(address)
    pagerTop.current = pager.current?.getBoundingClientRect().top
    return reply
  }

  useLayoutEffect(() => {
    // The pages aren't equally long: the view moves along with the pager below them, so that its buttons stay under the finger.
    if (shownPage && pager.current && pagerTop.current) pager.current.closest('main')?.scrollBy(0, pager.current.getBoundingClientRect().top - pagerTop.current)
  }, [shownPage])

  return { ...loaded, page, setPage, pager }
}

export function ShiftHistory({ history: { data, former, loading, page, setPage, pager } }: { history: ReturnType<typeof useShiftHistory> }) {
  const { place, hasRoom } = useRoomForTable(49)
  const [expandedId, setExpandedId] = useState<string | null>(null)
  /** The former page while the next one is loading, or after it has failed. */
  const shown = data ?? former
  if (!shown) return loading && <Skeleton rows={4} />
  const pages = Math.ceil(shown.total / SHIFTS_ON_PAGE)

  const listShifts = (Shift: typeof CashShiftRow | typeof CashShiftCard) =>
    shown.rows.map((shift) => (
      <Shift
        key={shift.Id}
        shift={shift}
        isExpanded={shift.Id === expandedId && shift.Transactions.length > 0}
        onToggle={() => setExpandedId(shift.Id === expandedId ? null : shift.Id)}
      />
    ))

  return (
    <section ref={place} className="flex flex-col gap-2">
      <Kicker>{translate('История смен')}</Kicker>
      <Muted when={!data}>
        {shown.rows.length === 0 && (
          <Card>
            <EmptyState title={translate('Нет записей')} />
          </Card>
        )}
        {shown.rows.length > 0 && hasRoom && (
          <TableWrap>
            <Table className="[&_:is(td,th):not(:first-child)]:ps-2 [&_:is(td,th):not(:last-child)]:pe-2">
              <thead>
                <tr>
                  <HeaderCell>{translate('Дата')}</HeaderCell>
                  <HeaderCell>{translate('Кто открыл')}</HeaderCell>
                  <HeaderCell align="right">{translate('На начало')}</HeaderCell>
                  <HeaderCell align="right">{translate('На конец')}</HeaderCell>
                  <HeaderCell align="right">{translate('Расхождение')}</HeaderCell>
                  <HeaderCell>{translate('Статус')}</HeaderCell>
                </tr>
              </thead>
              <tbody>{listShifts(CashShiftRow)}</tbody>
            </Table>
          </TableWrap>
        )}
        {shown.rows.length > 0 && !hasRoom && <div className="flex flex-col gap-3">{listShifts(CashShiftCard)}</div>}
      </Muted>
      {pages > 1 && (
        <div ref={pager}>
          <Pager page={page} pages={pages} onTurn={setPage}>
            {translate('Стр. {page} из {total}', { page, total: pages })}
          </Pager>
        </div>
      )}
    </section>
  )
}

interface CashShiftProps {
  shift: CashShift
  /** Shows what came in and went out. */
  isExpanded: boolean
  onToggle: () => void
}

function CashShiftRow({ shift, isExpanded, onToggle }: CashShiftProps) {
  const canExpand = shift.Transactions.length > 0
  return (
    <>
      <Row className={canExpand ? 'cursor-pointer' : ''} onClick={onToggle}>
        <Cell isRowHeader className="pe-2 align-top">
          {/* The row takes its click. */}
          {canExpand ? (
            <button type="button" aria-expanded={isExpanded} className="text-start">
              <ShiftDates shift={shift} />
            </button>
          ) : (
            <ShiftDates shift={shift} />
          )}
        </Cell>
        <Cell className="wrap-break-word">{shift.OpenedByName}</Cell>
        <Cell align="right" className="whitespace-nowrap">
          {formatMoneyRub(shift.OpeningBalance)}
        </Cell>
        <Cell align="right" className="whitespace-nowrap">
          <ClosingBalance shift={shift} />
        </Cell>
        <Cell align="right" className="whitespace-nowrap">
          <Discrepancy shift={shift} />
        </Cell>
        <Cell>
          <ShiftStatus shift={shift} />
        </Cell>
      </Row>
      {isExpanded && (
        <tr className="border-b border-line/70 bg-page last:border-0">
          <td colSpan={6} className="px-4 py-3">
            <ShiftDetails shift={shift} />
          </td>
        </tr>
      )}
    </>
  )
}

const CashShiftCard = ({ shift, isExpanded, onToggle }: CashShiftProps) => (
  <Card className="p-3">
    <button type="button" aria-expanded={shift.Transactions.length > 0 ? isExpanded : undefined} onClick={onToggle} className="block w-full text-start">
      <span className="flex items-center justify-between gap-2 font-semibold">
        <ShiftDates shift={shift} />
        {shift.Transactions.length > 0 && (
          <IconChevronDown size={18} stroke={1.75} aria-hidden className={`shrink-0 text-muted ${isExpanded ? 'rotate-180' : ''}`} />
        )}
      </span>
      <span className="mt-1 flex items-baseline justify-between gap-2">
        <span className="min-w-0 text-xs wrap-anywhere text-muted">{translate('Открыл: {name}', { name: shift.OpenedByName })}</span>
        <ShiftStatus shift={shift} />
      </span>
    </button>
    <CardFigures>
      <CardFigure label={translate('На начало')}>{formatMoneyRub(shift.OpeningBalance)}</CardFigure>
      <CardFigure label={translate('На конец')}>
        <ClosingBalance shift={shift} />
      </CardFigure>
      <CardFigure label={translate('Расхождение')}>
        <Discrepancy shift={shift} />
      </CardFigure>
    </CardFigures>
    {isExpanded && (
      <div className="mt-3 border-t border-line pt-3">
        <ShiftDetails shift={shift} />
      </div>
    )}
  </Card>
)

interface ShiftProps {
  shift: CashShift
}

const ShiftDates = ({ shift: { OpenedAt, ClosedAt } }: ShiftProps) => (
  <bdi>
    {formatDate(OpenedAt)}
    {ClosedAt && `\u00a0— ${formatDate(ClosedAt)}`}
  </bdi>
)

const ClosingBalance = ({ shift: { ClosingBalance: balance } }: ShiftProps) => (balance === null ? <NoValue /> : formatMoneyRub(balance))

function Discrepancy({ shift: { Discrepancy: discrepancy } }: ShiftProps) {
  if (discrepancy === null) return <NoValue />
  return <bdi className={discrepancy === 0 ? 'text-muted' : 'font-semibold text-error-ink'}>{formatDiscrepancy(discrepancy)}</bdi>
}

const ShiftStatus = ({ shift: { ClosedAt } }: ShiftProps) =>
  ClosedAt ? <Badge tone="muted">{translate('Закрыта')}</Badge> : <Badge tone="accent">{translate('Открыта')}</Badge>

const ShiftDetails = ({ shift: { Transactions, Notes } }: ShiftProps) => (
  <div className="flex flex-col gap-2">
    <ul className="grid gap-x-4 gap-y-2 xl:grid-cols-[auto_auto_minmax(0,1fr)_auto]">
      {Transactions.map((operation) => (
        <li key={operation.Id} className="flex flex-wrap items-baseline gap-x-3 gap-y-1 xl:col-span-4 xl:grid xl:grid-cols-subgrid">
          <span>
            <CashOperationTypeBadge type={operation.Type} />
          </span>
          <bdi className="font-semibold whitespace-nowrap xl:text-end">{signedAmount(operation.Type, operation.Amount)}</bdi>
          <span className="min-w-0 grow basis-32 wrap-anywhere">{operation.Description}</span>
          <bdi className="text-xs whitespace-nowrap text-muted max-xl:hidden">{formatDateTime(operation.CreatedAt)}</bdi>
        </li>
      ))}
    </ul>
    {Notes && <p className="wrap-anywhere whitespace-pre-line text-muted">{translate('Комментарий: {notes}', { notes: Notes })}</p>}
  </div>
)
