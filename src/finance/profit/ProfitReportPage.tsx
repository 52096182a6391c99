import { useState } from 'react'
import { type Vehicle, vehicleLabel } from '../../../records/clients'
import type { ProfitReport } from '../../../records/finance'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { markForTranslation, translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { useAccountPath } from '../../shell/useAccountPath'
import { Button } from '../../ui/buttons/Button'
import { Card } from '../../ui/Card'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { ErrorInView } from '../../ui/feedback/ErrorInView'
import { Muted } from '../../ui/feedback/Muted'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { FormField } from '../../ui/forms/FormField'
import { SearchedCombobox } from '../../ui/lists/SearchedCombobox'
import { isoDateBefore, monthAgoIsoDate, type PeriodPreset, type ReportPeriod, todayIsoDate } from '../reports/periods'
import { filterWidth, MasterFilter, ServiceFilter } from '../reports/recordFilters'
import { ReportFilters } from '../reports/ReportFilters'
import { useReport } from '../reports/useReport'
import { ProfitColumns, ProfitReportContent } from './ProfitReportContent'

interface ProfitFilters extends ReportPeriod {
  /** "" for all, as are the next two. */
  masterId: string
  serviceId: string
  vehicleId: string
}

const yesterday = () => isoDateBefore({ days: 1 })

const profitReportPresets: PeriodPreset[] = [
  { label: markForTranslation('Сегодня'), from: todayIsoDate },
  { label: markForTranslation('Вчера'), from: yesterday, to: yesterday },
  { label: markForTranslation('Неделя'), from: () => isoDateBefore({ days: 6 }) },
  { label: markForTranslation('Месяц'), from: monthAgoIsoDate },
  { label: markForTranslation('Год'), from: () => isoDateBefore({ years: 1 }) },
]

/** What the shop has earned with the orders finished in a period. */
export function ProfitReportPage() {
  const [filters, setFilters] = useState<ProfitFilters>(() => ({ dateFrom: monthAgoIsoDate(), dateTo: todayIsoDate(), masterId: '', serviceId: '', vehicleId: '' }))
  const report = useReport<ProfitReport, ProfitFilters>(`${useAccountPath()}/profit-report`, filters, translate('Ошибка сервера. Попробуйте ещё раз.'))
  const { shown, loading, error } = report
  const change = (changed: Partial<ProfitFilters>) => setFilters({ ...filters, ...changed })

  usePageTitle(translate('Отчёт по прибыли'), translate('Анализ прибыли по завершённым заказам'))

  return (
    <div className="flex flex-col gap-4">
      <ReportFilters
        filters={filters}
        onChange={setFilters}
        presets={profitReportPresets}
        report={report}
        result={shown && `${translate('Итого прибыль')}: ${formatMoneyRub(shown.content.GrandTotalProfit)}`}
        buildLabel={translate('Сформировать')}
      >
        <MasterFilter value={filters.masterId} onChange={(masterId) => change({ masterId })} />
        <ServiceFilter value={filters.serviceId} onChange={(serviceId) => change({ serviceId })} />
        <VehicleFilter onChange={(vehicleId) => change({ vehicleId })} />
      </ReportFilters>

      {error && <ErrorInView>{error}</ErrorInView>}
      {loading && <ProfitColumns sections={<Skeleton rows={7} />} summary={<Skeleton rows={4} />} />}
      {!shown && !loading && !error && (
        <Card>
          <EmptyState
            title={translate('Отчёт не сформирован')}
            hint={translate('Выберите период и нажмите «Сформировать».')}
            action={
              <Button variant="primary" onClick={report.build}>
                {translate('Сформировать')}
              </Button>
            }
          />
        </Card>
      )}
      {shown && (
        <Muted when={report.isStale}>
          <ProfitReportContent report={shown} period={filters} />
        </Muted>
      )}
    </div>
  )
}

/** A shop may have a hundred thousand vehicles: the server finds them as one types. */
function VehicleFilter({ onChange }: { onChange: (vehicleId: string) => void }) {
  const [vehicle, setVehicle] = useState<Vehicle | null>(null)
  return (
    <FormField label={translate('Автомобиль')} className={filterWidth}>
      <SearchedCombobox<Vehicle>
        list={`${useAccountPath()}/vehicles`}
        failureText={translate('Не удалось загрузить автомобили')}
        toChoice={(each) => ({ label: vehicleLabel(each) })}
        none={translate('Все ‹мастера, автомобили›')}
        value={vehicle}
        onChange={(chosen) => {
          setVehicle(chosen)
          onChange(chosen?.Id ?? '')
        }}
      />
    </FormField>
  )
}
