import { OrderStatus, orderStatusLabels } from '../../../records/orders'
import { markForTranslation, translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { useBarred } from '../../ui/buttons/useBarred'
import { Card, CardTitle } from '../../ui/Card'
import type { OrderEditor } from './useOrderEditor'

const orderStatusSteps = [
  OrderStatus.New,
  OrderStatus.WaitingForClient,
  OrderStatus.WaitingForParts,
  OrderStatus.InProgress,
  OrderStatus.Completed,
]

/** How far the work has come, and the buttons that store the order on its way to the next station. */
export function OrderStatusCard({ status: current, saving }: { status: OrderStatus; saving: OrderEditor['saving'] }) {
  const buttons = buttonsOf(current)
  return (
    <Card>
      <CardTitle className="mb-2">{translate('Статус заказа')}</CardTitle>
      <ol className="flex flex-col gap-1">
        {orderStatusSteps.map((step) => (
          <li key={step}>
            <StatusStep step={step} current={current} disabled={saving.isChangingStatus || saving.isSaving} onClick={() => saving.chooseStatus(step)} />
          </li>
        ))}
      </ol>
      {buttons.length > 0 && (
        <div className="mt-3 flex flex-wrap gap-2 max-sm:*:grow max-sm:*:px-2">
          {buttons.map(({ label, status }, index) => (
            <Button
              key={status}
              size="sm"
              variant={index === 0 ? 'primary' : 'secondary'}
              disabled={saving.isSaving}
              onClick={() => saving.saveWithStatus(status)}
            >
              {translate(label)}
            </Button>
          ))}
        </div>
      )}
    </Card>
  )
}

function buttonsOf(status: OrderStatus) {
  switch (status) {
    case OrderStatus.Refused:
      return []
    case OrderStatus.Completed:
      return [{ label: markForTranslation('Закрыть заказ'), status: OrderStatus.Closed }]
    case OrderStatus.Closed:
      return [{ label: markForTranslation('Раскрыть заказ'), status: OrderStatus.Completed }]
    default:
      return [
        { label: markForTranslation('Завершить'), status: OrderStatus.Completed },
        { label: markForTranslation('Отменить заказ'), status: OrderStatus.Refused },
      ]
  }
}

interface StatusStepProps {
  step: OrderStatus
  current: OrderStatus
  disabled: boolean
  onClick: () => void
}

function StatusStep({ step, current, disabled, onClick }: StatusStepProps) {
  const isCurrent = step === current
  // A refused, deleted or closed order stands at none of the steps.
  const isDone = step < current && current <= OrderStatus.Completed
  const look = isCurrent ? 'font-semibold text-accent-ink' : isDone ? 'text-ink' : 'text-muted'
  const marker = isCurrent ? 'border-accent bg-accent' : isDone ? 'border-accent-mid bg-accent-mid' : 'border-muted'

  return (
    <button
      type="button"
      aria-current={isCurrent ? 'step' : undefined}
      onClick={onClick}
      {...useBarred(isCurrent || disabled)}
      className={`flex min-h-control-sm w-full items-center gap-2.5 rounded-small text-start not-disabled:hover:text-accent-ink ${look}`}
    >
      <span aria-hidden className={`size-3 shrink-0 rounded-[3px] border-2 ${marker}`} />
      {translate(orderStatusLabels[step])}
    </button>
  )
}
