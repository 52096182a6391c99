import { OrderStatus, type WorkOrder } from '../../records/orders'
import { apiClient } from '../core/requests'
import { translate } from '../i18n/translate'

/** Whether an order may go from one status to the other; the user is asked about the steps that matter. */
export function confirmStatusChange(current: OrderStatus, wanted: OrderStatus): boolean {
  if (wanted === current) return false
  const question = questionAbout(current, wanted)
  return !question || confirm(question)
}

/**
 * Sends along which state of the order the screen has shown: one that a colleague has closed since isn't opened again by
 * accident.
 */
export const setOrderStatus = (path: string, { UpdatedAt }: Pick<WorkOrder, 'UpdatedAt'>, status: OrderStatus) =>
  apiClient.put<Pick<WorkOrder, 'Status' | 'UpdatedAt'>>(`${path}/status`, { Status: status, UpdatedAt })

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
