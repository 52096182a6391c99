import type { ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { Card } from '../../ui/Card'
import { FormField } from '../../ui/forms/FormField'
import { TextInput } from '../../ui/forms/inputs'
import { type PeriodPreset, type ReportPeriod, todayIsoDate } from './periods'

interface ReportFiltersProps<Filters extends ReportPeriod> {
  filters: Filters
  onChange: (filters: Filters) => void
  presets: PeriodPreset[]
  /** What `useReport` gives. */
  report: { pending: boolean; build: () => void }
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
        className="flex flex-col gap-3"
      >
        <div className="flex items-end gap-3 max-sm:flex-wrap">
          <DayField label={translate('Дата с')} value={filters.dateFrom} onChange={(dateFrom) => onChange({ ...filters, dateFrom })} />
          <DayField label={translate('Дата по')} value={filters.dateTo} onChange={(dateTo) => onChange({ ...filters, dateTo })} />
          {/* To the edge of the card. */}
          <div className="strip -my-1 -me-4 min-w-0 items-center gap-1.5 py-1 pe-4 max-sm:-ms-4 max-sm:basis-[calc(100%+--spacing(8))] max-sm:ps-4 not-touch:flex-wrap sm:min-h-[calc(var(--control)+--spacing(2))]">
            {presets.map(({ label, from, to = todayIsoDate }) => (
              <Button key={label} size="sm" onClick={() => onChange({ ...filters, dateFrom: from(), dateTo: to() })}>
                {translate(label)}
              </Button>
            ))}
          </div>
        </div>
        <div className="flex flex-wrap items-end gap-3 *:[.form-field]:grow *:[.form-field]:basis-full sm:*:[.form-field]:max-w-56 sm:*:[.form-field]:min-w-32 sm:*:[.form-field]:basis-0">
          {children}
          <Button type="submit" variant="primary" loading={report.pending} busyLabel={translate('Загрузка...')} className="max-sm:grow">
            {buildLabel}
          </Button>
          {actions && <div className="flex flex-wrap gap-2 max-sm:grow max-sm:*:grow sm:ms-auto">{actions}</div>}
        </div>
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
    <TextInput type="date" className="max-sm:px-1.5 max-sm:text-sm" value={value} onChange={({ target }) => onChange(target.value)} />
  </FormField>
)
