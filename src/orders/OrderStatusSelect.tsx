import { OrderStatus, orderStatusLabels } from '../../records/orders'
import { translate } from '../i18n/translate'
import { withSoftHyphens } from '../i18n/withSoftHyphens'
import { orderStatusClass } from '../ui/Badge'
import { PillSelect } from '../ui/forms/PillSelect'

interface OrderStatusSelectProps {
  status: OrderStatus
  /** Told of the choice; the caller makes the change. */
  onChange: (status: OrderStatus) => void
  disabled?: boolean
}

export function OrderStatusSelect({ status, onChange, disabled }: OrderStatusSelectProps) {
  // Orders are deleted by their bin; another status brings them back.
  const offered = Object.values(OrderStatus).filter((each) => each !== OrderStatus.Deleted || each === status)
  return (
    <PillSelect
      label={withSoftHyphens(translate(orderStatusLabels[status]), 9)}
      aria-label={translate('Статус заказа')}
      value={status}
      disabled={disabled}
      onChange={({ target }) => onChange(offered[target.selectedIndex]!)}
      className={orderStatusClass(status)}
    >
      {offered.map((each) => (
        <option key={each} value={each}>
          {translate(orderStatusLabels[each])}
        </option>
      ))}
    </PillSelect>
  )
}
