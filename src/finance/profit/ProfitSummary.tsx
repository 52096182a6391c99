import type { ProfitReport } from '../../../records/finance'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { shortDateFormat } from '../../i18n/formatDate'
import { translate } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { KeyFigure } from '../../ui/KeyFigure'
import type { ReportPeriod } from '../reports/periods'
import { signedMoney } from '../signedMoney'

export const profitTone = (value: number) => (value < 0 ? 'text-error-ink' : 'text-accent-ink')

/** A missing end is no bound. */
const formatShortDate = (day: string) => (day ? shortDateFormat().format(new Date(`${day}T00:00`)) : '…')

interface ProfitSummaryProps {
  report: ProfitReport
  period: ReportPeriod
}

export const ProfitSummary = ({ report, period }: ProfitSummaryProps) => (
  <Card className="p-4">
    <CardTitle>{translate('Итоги за {from} — {to}', { from: formatShortDate(period.dateFrom), to: formatShortDate(period.dateTo) })}</CardTitle>
    {/* Side by side where the card is wide enough. */}
    <div className="mt-3 flex flex-wrap items-center gap-x-8 gap-y-4 *:grow *:basis-64">
      <dl className="flex flex-col gap-2">
        <ProfitSummaryLine label={translate('Прибыль по запчастям')} value={formatMoneyRub(report.PartsProfit)} tone={profitTone(report.PartsProfit)} />
        <ProfitSummaryLine label={translate('Выручка по услугам')} value={formatMoneyRub(report.ServicesRevenueTotal)} />
        <ProfitSummaryLine label={translate('Затраты на мастеров')} value={signedMoney('−', report.MasterLaborTotal)} tone="text-error-ink" />
        <ProfitSummaryLine
          label={translate('Чистая прибыль по услугам')}
          value={formatMoneyRub(report.NetServiceProfit)}
          tone={profitTone(report.NetServiceProfit)}
        />
      </dl>
      <div className="rounded-panel bg-plaque px-4 py-3 text-on-dark">
        <p className="text-xs font-medium">{translate('Итого прибыль')}</p>
        <KeyFigure>{formatMoneyRub(report.GrandTotalProfit)}</KeyFigure>
      </div>
    </div>
  </Card>
)

const ProfitSummaryLine = ({ label, value, tone = '' }: { label: string; value: string; tone?: string }) => (
  <div className="flex flex-wrap items-baseline gap-x-3">
    {/* The sum goes below it where its longest word has no room beside. */}
    <dt className="max-w-full grow basis-0 wrap-break-word text-muted">{label}</dt>
    <dd className={`ms-auto font-semibold whitespace-nowrap ${tone}`}>
      <bdi>{value}</bdi>
    </dd>
  </div>
)
