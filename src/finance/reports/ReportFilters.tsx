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
        className="flex flex-wrap items-end gap-3"
      >
        <DayField label={translate('Дата с')} value={filters.dateFrom} onChange={(dateFrom) => onChange({ ...filters, dateFrom })} />
        <DayField label={translate('Дата по')} value={filters.dateTo} onChange={(dateTo) => onChange({ ...filters, dateTo })} />
        {/* On phones one line that scrolls sideways, to the edge of the card. */}
        <div className="flex items-center gap-1.5 max-sm:scrollbar-none max-sm:-mx-4 max-sm:-my-1 max-sm:w-[calc(100%+2rem)] max-sm:overflow-x-auto max-sm:px-4 max-sm:py-1 sm:h-control">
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
        {actions && <div className="flex flex-wrap gap-2 sm:ms-auto">{actions}</div>}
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
  <FormField label={label} className="max-sm:grow max-sm:basis-[7em] sm:w-40">
    <TextInput type="date" className="max-sm:px-1.5 max-sm:text-sm" value={value} onChange={({ target }) => onChange(target.value)} />
  </FormField>
)
