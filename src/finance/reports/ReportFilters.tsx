import type { ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { Card } from '../../ui/Card'
import { DateInput } from '../../ui/forms/DateInput'
import { FormField } from '../../ui/forms/FormField'
import { type PeriodPreset, type ReportPeriod, todayIsoDate } from './periods'

interface ReportFiltersProps<Filters extends ReportPeriod> {
  filters: Filters
  onChange: (filters: Filters) => void
  presets: PeriodPreset[]
  /** What `useReport` gives. */
  report: { pending: boolean; isStale: boolean; build: () => void }
  /** The main figure of the report that is there, to be read aloud when it has arrived. */
  result: string | null
  buildLabel?: string
  /** Further filters. */
  children?: ReactNode
  /** What else can be done with the report, at the end of the card. */
  actions?: ReactNode
}

/** The card above a report: its period, further filters, and the button that builds it. */
export function ReportFilters<Filters extends ReportPeriod>({
  filters,
  onChange,
  presets,
  report,
  result,
  buildLabel = translate('Показать'),
  children,
  actions,
}: ReportFiltersProps<Filters>) {
  return (
    <Card className="p-4">
      <form
        onSubmit={(event) => {
          event.preventDefault()
          if (!report.pending) report.build()
        }}
        className="flex flex-wrap items-end gap-3"
      >
        <DayField label={translate('Дата с')} value={filters.dateFrom} onChange={(dateFrom) => onChange({ ...filters, dateFrom })} />
        <DayField label={translate('Дата по')} value={filters.dateTo} onChange={(dateTo) => onChange({ ...filters, dateTo })} />
        {/* On phones one line that goes on to the edge of the card. */}
        <div className="strip -m-1 items-center gap-1.5 p-1 max-sm:-mx-4 max-sm:w-[calc(100%+--spacing(8))] max-sm:px-4 sm:min-h-[calc(var(--control)+--spacing(2))] sm:flex-wrap">
          {presets.map(({ label, from, to = todayIsoDate }) => (
            <Button key={label} size="sm" onClick={() => onChange({ ...filters, dateFrom: from(), dateTo: to() })}>
              {translate(label)}
            </Button>
          ))}
        </div>
        {children}
        <Button type="submit" variant="primary" loading={report.pending} busyLabel={translate('Загрузка...')} className="max-sm:grow">
          {buildLabel}
        </Button>
        {actions && <div className="flex flex-wrap gap-2 max-sm:grow max-sm:*:grow sm:ms-auto">{actions}</div>}
        <output className="sr-only">{!report.isStale && result}</output>
      </form>
    </Card>
  )
}

interface DayFieldProps {
  label: string
  value: string
  onChange: (day: string) => void
}

const DayField = ({ label, value, onChange }: DayFieldProps) => (
  <FormField label={label} className="max-sm:grow max-sm:basis-[6.5em] sm:w-36 sm:shrink-0 touch:sm:w-32">
    <DateInput className="max-sm:px-1.5 max-sm:text-sm" value={value} onChange={({ target }) => onChange(target.value)} />
  </FormField>
)
