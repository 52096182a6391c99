import type { SalaryExclusion } from '../../../records/finance'
import { formatDateTime } from '../../i18n/formatDate'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { onSingleClick } from '../../ui/buttons/onSingleClick'
import { Card, Kicker } from '../../ui/Card'
import { LoadError } from '../../ui/feedback/LoadError'
import { NamedItem } from '../../ui/lists/NamedItem'
import type { Exclusions } from './useSalaryExclusions'

/** The orders that were taken out of the calculation, to be returned. */
export function SalaryExclusions({ exclusions }: { exclusions: Exclusions }) {
  const { data, error, reload } = exclusions.list
  if (!error && !data?.length) return null
  return (
    <Card className="p-4">
      <Kicker>
        {translate('Исключённые из расчёта')}
        {data && ` · ${data.length}`}
      </Kicker>
      <p className="mt-1 text-muted">
        {translate('Эти строки не учитываются в зарплате ни за какой период, пока их не вернуть. Заказ-наряды не изменены.')}
      </p>
      {error && (
        <LoadError onRetry={reload} className="mt-3">
          {error}
        </LoadError>
      )}
      <ul className="-mx-4 mt-3 -mb-4 max-h-80 overflow-y-auto empty:hidden">
        {data?.map((exclusion) => (
          <NamedItem key={exclusion.Id} name={exclusion.OrderNumber} className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 border-t border-line/70 px-4 py-2">
            <div className="min-w-0">
              <p className="font-medium">
                {exclusion.OrderNumber || '—'} · {exclusion.MasterName ?? translate('Все мастера')}
              </p>
              <p className="text-xs text-muted">{describeExclusion(exclusion)}</p>
            </div>
            {/* It asks no question, so a press returns one order at most, whatever moves under the pointer or gets the
                focus next. */}
            <Button
              size="sm"
              loading={exclusions.returning === exclusion.Id}
              aria-disabled={exclusions.returning !== ''}
              onClick={onSingleClick(() => void exclusions.giveBack(exclusion))}
            >
              {translate('Вернуть в расчёт')}
            </Button>
          </NamedItem>
        ))}
      </ul>
    </Card>
  )
}

const describeExclusion = ({ CreatedAt, ExcludedByUserName, Reason }: SalaryExclusion) =>
  [translate('Исключено {date}', { date: formatDateTime(CreatedAt) }), ExcludedByUserName, Reason].filter(Boolean).join(' · ')
