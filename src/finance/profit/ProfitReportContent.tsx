import type { ReactNode } from 'react'
import type { ProfitMasterWork, ProfitPartLine, ProfitReport, ProfitServiceLine } from '../../../records/finance'
import { addUp } from '../../../records/money'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { translate } from '../../i18n/translate'
import { withSoftHyphens } from '../../i18n/withSoftHyphens'
import { Cell, HeaderCell } from '../../ui/lists/table'
import { useRoomForTable } from '../../ui/lists/useRoomForTable'
import { NoValue } from '../../ui/NoValue'
import { CardFigure, CardFigures } from '../CardFigures'
import type { ReportPeriod } from '../reports/periods'
import type { ShownReport } from '../reports/useReport'
import { signedMoney } from '../signedMoney'
import { translatePayTerms } from '../translatePayTerms'
import { ProfitSection, type ProfitSectionProps } from './ProfitSection'
import { ProfitSummary, profitTone } from './ProfitSummary'

interface ProfitReportContentProps {
  report: ShownReport<ProfitReport, object>
  /** As the filters name it now. */
  period: ReportPeriod
}

/** What was earned with parts and services and what the masters have got of it. */
export function ProfitReportContent({ report, period }: ProfitReportContentProps) {
  const { place, hasRoom } = useRoomForTable(54)
  return (
    <ProfitColumns
      sections={
        <div ref={place} className="flex flex-col gap-6">
          <PartSection report={report} asTable={hasRoom} />
          <ServiceSection report={report} asTable={hasRoom} />
          <MasterSection report={report} asTable={hasRoom} />
        </div>
      }
      summary={<ProfitSummary report={report.content} period={period} />}
    />
  )
}

/** Side by side where there is room, else the summary comes first. */
export const ProfitColumns = ({ sections, summary }: { sections: ReactNode; summary: ReactNode }) => (
  <div className="@container">
    <div className="grid items-start gap-4 @min-[78em]:grid-cols-[minmax(0,1fr)_320px]">
      <div className="@min-[78em]:sticky @min-[78em]:top-4 @min-[78em]:order-last">{summary}</div>
      {sections}
    </div>
  </div>
)

type SectionProps = Pick<ProfitSectionProps<never>, 'report' | 'asTable'>

const profitOf = ({ SaleTotal, PurchaseTotal }: ProfitPartLine) => addUp([SaleTotal, -PurchaseTotal])

function PartSection(section: SectionProps) {
  const { content } = section.report
  return (
    <ProfitSection<ProfitPartLine>
      title={translate('Прибыль по запчастям')}
      {...section}
      list="parts"
      count={content.PartsCount}
      head={
        <>
          <TwoLineHead first={translate('Наименование')} second={`${translate('Артикул')} · ${translate('Бренд')}`} />
          <HeaderCell>{translate('Автомобиль')}</HeaderCell>
          <HeaderCell align="right" className="whitespace-nowrap">
            {translate('Кол-во')}
          </HeaderCell>
          <TwoLineHead align="right" first={translate('Сумма закупки')} second={translate('Закупка')} />
          <TwoLineHead align="right" first={translate('Сумма продажи')} second={translate('Продажа')} />
          <HeaderCell align="right">{translate('Прибыль')}</HeaderCell>
        </>
      }
      row={(part) => (
        <>
          <Cell className="wrap-anywhere">
            {part.PartName}
            <SecondLine>{[part.Article, part.Brand].filter(Boolean).join(' · ')}</SecondLine>
          </Cell>
          <Cell>
            {part.VehicleName ?? <NoValue />}
            <SecondLine>{part.OrderNumber}</SecondLine>
          </Cell>
          <Cell align="right">{part.Quantity}</Cell>
          <MoneyCell value={part.PurchaseTotal} second={formatMoneyRub(part.PurchasePrice)} />
          <MoneyCell value={part.SaleTotal} second={formatMoneyRub(part.SalePrice)} />
          <MoneyCell value={profitOf(part)} className={`font-semibold ${profitTone(profitOf(part))}`} />
        </>
      )}
      foot={
        <>
          <Cell colSpan={3}>{translate('Итого')}</Cell>
          <MoneyCell value={content.PartsPurchaseTotal} />
          <MoneyCell value={content.PartsSaleTotal} />
          <MoneyCell value={content.PartsProfit} className={profitTone(content.PartsProfit)} />
        </>
      }
      card={(part) => <ProfitPartCard part={part} />}
      total={
        <>
          <p className="font-semibold">{translate('Итого по запчастям')}</p>
          <CardFigures>
            <CardFigure label={translate('Сумма закупки')}>{formatMoneyRub(content.PartsPurchaseTotal)}</CardFigure>
            <CardFigure label={translate('Сумма продажи')}>{formatMoneyRub(content.PartsSaleTotal)}</CardFigure>
            <CardFigure label={translate('Прибыль')}>
              <span className={`font-semibold ${profitTone(content.PartsProfit)}`}>{formatMoneyRub(content.PartsProfit)}</span>
            </CardFigure>
          </CardFigures>
        </>
      }
    />
  )
}

function ProfitPartCard({ part }: { part: ProfitPartLine }) {
  const known = [part.Brand, part.Article].filter(Boolean).join(' · ')
  const order = [part.VehicleName, part.OrderNumber].filter(Boolean).join(' · ')
  return (
    <>
      <div className="flex items-baseline justify-between gap-3">
        <p className="min-w-0 font-semibold wrap-anywhere">{withSoftHyphens(part.PartName)}</p>
        <span className="whitespace-nowrap text-muted">×{part.Quantity}</span>
      </div>
      {known && <p className="text-xs wrap-anywhere text-muted">{known}</p>}
      {order && <p className="text-xs text-muted">{order}</p>}
      <CardFigures>
        <CardFigure label={translate('Закупка')}>{formatMoneyRub(part.PurchaseTotal)}</CardFigure>
        <CardFigure label={translate('Продажа')}>{formatMoneyRub(part.SaleTotal)}</CardFigure>
      </CardFigures>
      <div className="mt-2 flex items-baseline justify-between border-t border-line pt-2">
        {translate('Прибыль')}
        <bdi className={`font-semibold ${profitTone(profitOf(part))}`}>{formatMoneyRub(profitOf(part))}</bdi>
      </div>
    </>
  )
}

function ServiceSection(section: SectionProps) {
  const { content } = section.report
  return (
    <ProfitSection<ProfitServiceLine>
      title={translate('Выручка по услугам')}
      {...section}
      list="services"
      count={content.ServicesCount}
      head={
        <>
          <HeaderCell>{translate('Услуга')}</HeaderCell>
          <HeaderCell align="right">{translate('Строк')}</HeaderCell>
          <HeaderCell align="right">{translate('Сумма')}</HeaderCell>
        </>
      }
      row={(service) => (
        <>
          <Cell className="wrap-anywhere">{service.ServiceName}</Cell>
          <Cell align="right">{service.Count}</Cell>
          <MoneyCell value={service.Total} />
        </>
      )}
      foot={
        <>
          <Cell colSpan={2}>{translate('Итого выручка')}</Cell>
          <MoneyCell value={content.ServicesRevenueTotal} />
        </>
      }
      card={(service) => <LineCard title={service.ServiceName} hints={[translate('{n} шт.', { n: service.Count })]} sum={formatMoneyRub(service.Total)} />}
      total={<LineCard title={translate('Итого выручка')} sum={formatMoneyRub(content.ServicesRevenueTotal)} />}
    />
  )
}

function MasterSection(section: SectionProps) {
  const { content } = section.report
  const total = signedMoney('−', content.MasterLaborTotal)
  return (
    <ProfitSection<ProfitMasterWork>
      title={translate('Затраты на мастеров')}
      {...section}
      list="master-works"
      count={content.MasterWorksCount}
      head={
        <>
          <HeaderCell>{translate('Мастер')}</HeaderCell>
          <HeaderCell>{translate('Услуга')}</HeaderCell>
          <HeaderCell>{translate('Тариф')}</HeaderCell>
          <HeaderCell align="right">{translate('Сумма')}</HeaderCell>
        </>
      }
      row={(work) => (
        <>
          <Cell className="wrap-anywhere">{work.MasterName}</Cell>
          <Cell className="wrap-anywhere">{work.ServiceName}</Cell>
          <Cell>{translatePayTerms(work.Description)}</Cell>
          <MoneyCell value={work.Total} />
        </>
      )}
      foot={
        <>
          <Cell colSpan={3}>{translate('Итого затраты')}</Cell>
          <Cell align="right" className="whitespace-nowrap text-error-ink">
            <bdi>{total}</bdi>
          </Cell>
        </>
      }
      card={(work) => <LineCard title={work.MasterName} hints={[work.ServiceName, translatePayTerms(work.Description)]} sum={formatMoneyRub(work.Total)} />}
      total={<LineCard title={translate('Итого затраты')} sum={<span className="text-error-ink">{total}</span>} />}
    />
  )
}

const LineCard = ({ title, hints = [], sum }: { title: string; hints?: string[]; sum: ReactNode }) => (
  <div className="flex items-baseline justify-between gap-3">
    <div className="min-w-0">
      <p className="font-semibold wrap-anywhere">{withSoftHyphens(title)}</p>
      {hints.filter(Boolean).map((hint) => (
        <p key={hint} className="text-xs wrap-anywhere text-muted">
          {hint}
        </p>
      ))}
    </div>
    <bdi className="font-semibold whitespace-nowrap">{sum}</bdi>
  </div>
)

const TwoLineHead = ({ first, second, align }: { first: string; second: string; align?: 'right' }) => (
  <HeaderCell align={align} className="whitespace-nowrap">
    {first}
    <span className="block font-medium tracking-normal normal-case">{second}</span>
  </HeaderCell>
)

const SecondLine = ({ children }: { children: string }) => (
  <p className="text-xs text-muted">
    <bdi>{children}</bdi>
  </p>
)

const MoneyCell = ({ value, second, className = '' }: { value: number; second?: string; className?: string }) => (
  <Cell align="right" className={`whitespace-nowrap ${className}`}>
    {formatMoneyRub(value)}
    {second && <SecondLine>{second}</SecondLine>}
  </Cell>
)
