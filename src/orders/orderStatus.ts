import { OrderStatus } from '../../records/orders'
import { translate } from '../i18n/translate'

/** Whether an order may go from one status to the other; the user is asked about the steps that matter. */
export function confirmStatusChange(current: OrderStatus, wanted: OrderStatus): boolean {
  if (wanted === current) return false
  const question = questionAbout(current, wanted)
  return !question || confirm(question)
}

function questionAbout(current: OrderStatus, wanted: OrderStatus): string | undefined {
  if (wanted === OrderStatus.Closed) {
    return translate(
      'Закрыть заказ? После закрытия его нельзя будет редактировать (пока не раскроете обратно). Дата попадания в расчёт зарплаты зафиксирована.',
    )
  }
  if (current === OrderStatus.Closed) return translate('Раскрыть заказ для редактирования?')
  if (wanted === OrderStatus.Completed) return translate('Завершить заказ?')
  if (wanted === OrderStatus.Refused) return translate('Отменить заказ?')
  return undefined
}
