import { IconChevronDown } from '@tabler/icons-react'
import type { SalaryAccrualLine, SalaryReport, SalaryReportMaster } from '../../../records/finance'
import { formatDate } from '../../i18n/formatDate'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { IconButton } from '../../ui/buttons/IconButton'
import { Card, CardTitle } from '../../ui/Card'
import { CloseIcon } from '../../ui/CloseIcon'
import { NamedItem } from '../../ui/lists/NamedItem'
import { Cell, HeaderCell, LongTable, Row, Table } from '../../ui/lists/table'
import { useRoomForTable } from '../../ui/lists/useRoomForTable'
import { NoValue } from '../../ui/NoValue'
import { CardFigure, CardFigures } from '../CardFigures'
import { LinesFrame, useReportLines } from '../reports/ReportLines'
import type { ShownReport } from '../reports/useReport'
import { translatePayTerms } from '../translatePayTerms'
import type { Exclusions } from './useSalaryExclusions'

type SalaryReportOnScreen = ShownReport<SalaryReport, object>

interface MasterActions {
  onPay: (master: SalaryReportMaster) => void
  onShowPayouts: (master: SalaryReportMaster) => void
  /** Missing for those who may not take orders out of the calculation. */
  exclusions?: Exclusions
}

interface SalaryMastersProps extends MasterActions {
  report: SalaryReportOnScreen
  /** The masters whose lines are shown. */
  expanded: string[]
  onToggle: (masterId: string) => void
}

/** The masters of the report, each with the lines behind his pay: a table where there is room, else cards. */
export function SalaryMasters({ report, expanded, onToggle, ...actions }: SalaryMastersProps) {
  const { place, hasRoom } = useRoomForTable(60)
  const SalaryMaster = hasRoom ? SalaryMasterRow : SalaryMasterCard
  const { Masters, TotalAccrued, TotalPaid, TotalBalance } = report.content
  const masters = Masters.map((master) => (
    <SalaryMaster
      key={master.MasterId}
      report={report}
      master={master}
      isExpanded={expanded.includes(master.MasterId)}
      onToggle={() => onToggle(master.MasterId)}
      {...actions}
    />
  ))

  if (!hasRoom) {
    return (
      <div ref={place} className="flex flex-col gap-3">
        {masters}
        <Card className="p-3">
          <CardTitle>{translate('Итого за период')}</CardTitle>
          <Figures accrued={TotalAccrued} paid={TotalPaid} balance={TotalBalance} />
        </Card>
      </div>
    )
  }
  return (
    <div ref={place}>
      <LongTable
        head={
          <>
            <HeaderCell className="w-px pe-0" />
            <HeaderCell className="ps-2">{translate('Мастер')}</HeaderCell>
            <HeaderCell align="right">{translate('Заказов')}</HeaderCell>
            <HeaderCell align="right">{translate('Услуг')}</HeaderCell>
            <HeaderCell align="right">{translate('Начислено')}</HeaderCell>
            <HeaderCell align="right">{translate('Выплачено')}</HeaderCell>
            <HeaderCell align="right">{translate('Остаток')}</HeaderCell>
            <HeaderCell className="w-px" />
          </>
        }
      >
        {masters}
        <tr className="border-t border-line font-semibold">
          <Cell colSpan={4}>{translate('Итого')}</Cell>
          <MoneyCell>{TotalAccrued}</MoneyCell>
          <MoneyCell>{TotalPaid}</MoneyCell>
          <MoneyCell className={balanceTone(TotalBalance)}>{TotalBalance}</MoneyCell>
          <Cell />
        </tr>
      </LongTable>
    </div>
  )
}

/** Above zero the shop owes the master, below zero he has been paid in advance. */
function balanceTone(balance: number) {
  if (balance === 0) return 'text-muted'
  return balance > 0 ? 'text-accent-ink' : 'text-error-ink'
}

const MoneyCell = ({ className = '', children }: { className?: string; children: number }) => (
  <Cell align="right" className={`whitespace-nowrap ${className}`}>
    {formatMoneyRub(children)}
  </Cell>
)

interface SalaryMasterProps extends MasterActions {
  report: SalaryReportOnScreen
  master: SalaryReportMaster
  isExpanded: boolean
  onToggle: () => void
}

function SalaryMasterRow({ report, master, isExpanded, onToggle, exclusions, ...actions }: SalaryMasterProps) {
  return (
    <>
      <Row className="cursor-pointer" onClick={onToggle}>
        <Cell className="pe-0">
          {/* The row takes its click. */}
          <IconButton title={master.MasterName} aria-expanded={isExpanded}>
            <IconChevronDown className={isExpanded ? 'rotate-180' : ''} />
          </IconButton>
        </Cell>
        <Cell isRowHeader className="ps-2 font-medium wrap-anywhere">{master.MasterName}</Cell>
        <Cell align="right">{master.OrdersCount}</Cell>
        <Cell align="right">{master.ServicesCount}</Cell>
        <MoneyCell>{master.Accrued}</MoneyCell>
        <MoneyCell>{master.Paid}</MoneyCell>
        <MoneyCell className={`font-semibold ${balanceTone(master.Balance)}`}>{master.Balance}</MoneyCell>
        <Cell align="right" className="cursor-default whitespace-nowrap" onClick={(event) => event.stopPropagation()}>
          <div className="-my-1 inline-flex gap-2">
            <PayButtons master={master} {...actions} />
          </div>
        </Cell>
      </Row>
      {isExpanded && master.ServicesCount > 0 && (
        <tr className="border-b border-line/70 bg-page">
          <td colSpan={8} className="ps-9">
            <AccrualTable report={report} master={master} exclusions={exclusions} />
          </td>
        </tr>
      )}
    </>
  )
}

const PayButtons = ({ master, onPay, onShowPayouts }: Pick<SalaryMasterProps, 'master' | 'onPay' | 'onShowPayouts'>) => (
  <>
    {master.Paid > 0 && (
      <Button size="sm" onClick={() => onShowPayouts(master)}>
        {translate('Выплаты ‹прежние›')}
      </Button>
    )}
    <Button size="sm" variant="primary" onClick={() => onPay(master)}>
      {translate('Выплатить')}
    </Button>
  </>
)

type AccrualsProps = Pick<SalaryMasterProps, 'report' | 'master' | 'exclusions'>

const useAccruals = ({ report, master: { MasterId } }: AccrualsProps) =>
  useReportLines<SalaryAccrualLine>('salary/lines', { ...report, filters: { ...report.filters, masterId: MasterId } })

function AccrualTable(accruals: AccrualsProps) {
  const { master, exclusions } = accruals
  const lines = useAccruals(accruals)
  return (
    <LinesFrame of={lines} count={master.ServicesCount}>
      <Table>
        {/* Stays in view below the head of the masters' table. */}
        <thead className="sticky top-9 z-1 bg-page">
          <tr>
            <HeaderCell>{translate('Заказ')}</HeaderCell>
            <HeaderCell>{translate('Дата')}</HeaderCell>
            <HeaderCell>{translate('Услуга')}</HeaderCell>
            <HeaderCell>{translate('Авто')}</HeaderCell>
            <HeaderCell>{translate('Тариф')}</HeaderCell>
            <HeaderCell align="right">{translate('Сумма')}</HeaderCell>
            {exclusions && <HeaderCell />}
          </tr>
        </thead>
        <tbody>
          {lines.items.map((line, at) => (
            <Row key={at}>
              <Cell isRowHeader className="font-medium">
                {line.OrderNumber}
              </Cell>
              <Cell className="whitespace-nowrap">{formatDate(line.OrderDate)}</Cell>
              <Cell className="wrap-anywhere">{line.ServiceName}</Cell>
              <Cell>{line.VehicleName || <NoValue />}</Cell>
              <Cell>{translatePayTerms(line.Description)}</Cell>
              <MoneyCell>{line.Amount}</MoneyCell>
              {exclusions && (
                <Cell align="right" className="w-px">
                  <ExcludeButton master={master} line={line} exclusions={exclusions} />
                </Cell>
              )}
            </Row>
          ))}
        </tbody>
      </Table>
    </LinesFrame>
  )
}

/** Keeps the focus while it works. The line that moves up into its place gets it next. */
const ExcludeButton = ({ master, line, exclusions }: { master: SalaryReportMaster; line: SalaryAccrualLine; exclusions: Exclusions }) => (
  <IconButton
    title={translate('Убрать из расчёта')}
    aria-disabled={exclusions.isBeingExcluded(master, line)}
    onClick={() => void exclusions.exclude(master, line)}
  >
    <CloseIcon size={14} />
  </IconButton>
)

function SalaryMasterCard({ report, master, isExpanded, onToggle, exclusions, ...actions }: SalaryMasterProps) {
  const counts = { orders: master.OrdersCount, services: master.ServicesCount }
  return (
    <Card className="p-3">
      <button type="button" aria-expanded={isExpanded} onClick={onToggle} className="flex min-h-control-sm w-full items-center justify-between gap-3 text-start">
        <span className="min-w-0">
          <span className="block font-semibold wrap-anywhere">{master.MasterName}</span>
          <span className="text-xs text-muted">{translate('{orders} заказ. · {services} услуг', counts)}</span>
        </span>
        <IconChevronDown size={18} stroke={1.75} className={`shrink-0 text-muted ${isExpanded ? 'rotate-180' : ''}`} />
      </button>
      <Figures accrued={master.Accrued} paid={master.Paid} balance={master.Balance} />
      {isExpanded && master.ServicesCount > 0 && <AccrualList report={report} master={master} exclusions={exclusions} />}
      <fieldset aria-label={master.MasterName} className="mt-3 flex flex-wrap justify-end gap-2 max-sm:*:grow">
        <PayButtons master={master} {...actions} />
      </fieldset>
    </Card>
  )
}

function AccrualList(accruals: AccrualsProps) {
  const { master, exclusions } = accruals
  const lines = useAccruals(accruals)
  return (
    <LinesFrame of={lines} count={master.ServicesCount}>
      <ul className="mt-3 border-t border-line">
        {lines.items.map((line, at) => (
          <NamedItem key={at} name={line.OrderNumber} className="border-b border-line/70 py-2">
            <div className="flex items-baseline gap-2">
              <span className="grow font-medium">{line.OrderNumber}</span>
              <bdi className="font-semibold">{formatMoneyRub(line.Amount)}</bdi>
              {exclusions && <ExcludeButton master={master} line={line} exclusions={exclusions} />}
            </div>
            <p className="wrap-anywhere">{line.ServiceName}</p>
            <p className="text-xs text-muted">
              {formatDate(line.OrderDate)} · <bdi>{[line.VehicleName, translatePayTerms(line.Description)].filter(Boolean).join(' · ')}</bdi>
            </p>
          </NamedItem>
        ))}
      </ul>
    </LinesFrame>
  )
}

const Figures = ({ accrued, paid, balance }: Record<'accrued' | 'paid' | 'balance', number>) => (
  <CardFigures>
    <CardFigure label={translate('Начислено')}>{formatMoneyRub(accrued)}</CardFigure>
    <CardFigure label={translate('Выплачено')}>{formatMoneyRub(paid)}</CardFigure>
    <CardFigure label={translate('Остаток')}>
      <span className={`font-semibold ${balanceTone(balance)}`}>{formatMoneyRub(balance)}</span>
    </CardFigure>
  </CardFigures>
)
