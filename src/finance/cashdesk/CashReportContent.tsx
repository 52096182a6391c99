import type { ReactNode } from 'react'
import { type CashOperation, cashOperationTypeLabels, type CashReport, type CashReportDay } from '../../../records/finance'
import { formatDate, formatDateTime } from '../../i18n/formatDate'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { translate, translatePlural } from '../../i18n/translate'
import { Card, Kicker } from '../../ui/Card'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { LoadMoreSentinel } from '../../ui/lists/LoadMoreSentinel'
import { type Column, RecordList } from '../../ui/lists/RecordList'
import { useDrawnRows } from '../../ui/lists/useDrawnRows'
import { NoValue } from '../../ui/NoValue'
import { CardFigure, CardFigures } from '../CardFigures'
import { signedMoney } from '../signedMoney'
import { StatCards } from '../StatCards'
import { signedAmount } from './cashAmounts'

interface CashReportContentProps {
  report: CashReport
  isByDay: boolean
}

/** The figures of a period, its days if they are wanted, and all of its operations. */
export const CashReportContent = ({ report, isByDay }: CashReportContentProps) => (
  <div className="flex flex-col gap-6">
    <StatCards
      figures={[
        { label: translate('Доходы'), value: formatMoneyRub(report.TotalIncome), hint: operationCountLabel(report.IncomeCount) },
        { label: translate('Расходы'), value: formatMoneyRub(report.TotalExpense), hint: operationCountLabel(report.ExpenseCount) },
        { label: translate('Итого (доход − расход)'), value: formatMoneyRub(report.NetTotal), accent: true },
        {
          label: translate('Инкассация'),
          value: formatMoneyRub(report.TotalCollection),
          hint: translate('{ops} · не входит в итог', { ops: operationCountLabel(report.CollectionCount) }),
        },
      ]}
    />
    {isByDay && (
      <ReportSection
        title={translate('По дням')}
        rows={report.ByDay.map((day) => ({ Id: day.Date, ...day }))}
        emptyTitle={translate('Нет данных')}
        columns={dayColumns()}
        card={drawDayCard}
      />
    )}
    <ReportSection
      title={translate('Все операции · {n}', { n: report.Transactions.length })}
      rows={report.Transactions}
      emptyTitle={translate('Нет операций за выбранный период')}
      columns={operationColumns()}
      card={drawOperationCard}
    />
  </div>
)

const operationCountLabel = (count: number) => translatePlural('{n} операция|{n} операции|{n} операций', count)

interface ReportSectionProps<Item extends { Id: string }> {
  title: string
  rows: Item[]
  emptyTitle: string
  columns: Column<Item, never>[]
  card: (row: Item) => ReactNode
}

/** Years have thousands of rows: they are drawn as one scrolls. */
function ReportSection<Item extends { Id: string }>({ title, rows, emptyTitle, ...list }: ReportSectionProps<Item>) {
  const { drawn, hasMore, drawMore } = useDrawnRows(rows)
  return (
    <section className="flex flex-col gap-2">
      <Kicker>{title}</Kicker>
      {rows.length === 0 ? (
        <Card>
          <EmptyState title={emptyTitle} />
        </Card>
      ) : (
        <RecordList records={drawn} leastWidth={49} {...list} />
      )}
      <LoadMoreSentinel hasMore={hasMore} loading={false} onLoadMore={drawMore} />
    </section>
  )
}

const dayColumns = (): Column<CashReportDay & { Id: string }, never>[] => [
  { label: translate('Дата'), cell: ({ Date }) => <bdi>{formatDate(Date)}</bdi> },
  { label: translate('Доход'), align: 'right', cell: ({ Income }) => <bdi>{signedMoney('+', Income)}</bdi> },
  { label: translate('Расход'), align: 'right', cell: ({ Expense }) => <bdi>{signedMoney('−', Expense)}</bdi> },
  { label: translate('Инкассация'), align: 'right', className: 'text-muted', cell: ({ Collection }) => formatMoneyRub(Collection) },
  { label: translate('Итого'), align: 'right', className: 'font-semibold', cell: ({ Net }) => formatMoneyRub(Net) },
]

const drawDayCard = ({ Date, Income, Expense, Collection, Net }: CashReportDay) => (
  <Card className="p-3">
    <div className="flex flex-wrap items-baseline justify-between gap-x-3 font-semibold">
      <bdi>{formatDate(Date)}</bdi>
      <bdi className="whitespace-nowrap">{formatMoneyRub(Net)}</bdi>
    </div>
    <CardFigures>
      <CardFigure label={translate('Доход')}>{signedMoney('+', Income)}</CardFigure>
      <CardFigure label={translate('Расход')}>{signedMoney('−', Expense)}</CardFigure>
      <CardFigure label={translate('Инкассация')}>
        <span className="text-muted">{formatMoneyRub(Collection)}</span>
      </CardFigure>
    </CardFigures>
  </Card>
)

const operationColumns = (): Column<CashOperation, never>[] => [
  { label: translate('Дата / время'), width: 'w-38', cell: ({ CreatedAt }) => <bdi>{formatDateTime(CreatedAt)}</bdi> },
  { label: translate('Тип'), width: 'w-29', cell: ({ Type }) => translate(cashOperationTypeLabels[Type]) },
  { label: translate('Описание'), className: 'wrap-anywhere', cell: ({ Description }) => Description || <NoValue /> },
  { label: translate('Кассир'), width: 'w-[18%]', className: 'wrap-anywhere', cell: ({ PerformedByName }) => PerformedByName },
  {
    label: translate('Сумма'),
    align: 'right',
    width: 'w-42',
    className: 'font-semibold whitespace-nowrap',
    cell: ({ Type, Amount }) => <bdi>{signedAmount(Type, Amount)}</bdi>,
  },
]

const drawOperationCard = ({ CreatedAt, Type, Amount, Description, PerformedByName }: CashOperation) => (
  <Card className="p-3">
    <div className="flex flex-wrap items-baseline justify-between gap-x-3">
      <bdi>{formatDateTime(CreatedAt)}</bdi>
      <bdi className="font-semibold whitespace-nowrap">{signedAmount(Type, Amount)}</bdi>
    </div>
    <p className="mt-1 text-xs text-muted">{translate(cashOperationTypeLabels[Type])}</p>
    <p className="wrap-anywhere">{Description || <NoValue />}</p>
    <p className="mt-1 text-xs wrap-anywhere text-muted">{translate('Кассир: {name}', { name: PerformedByName })}</p>
  </Card>
)
