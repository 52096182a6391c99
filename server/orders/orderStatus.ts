import { DELETE_ORDERS } from '../../records/modules'
import { OrderStatus, orderStatusBody, type OrderStatusUpdate } from '../../records/orders'
import { type Caller, hasRight } from '../core/caller'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { findOrderForStatusChange, refuseClosed } from './findOrder'
import { storeOrder } from './storeOrder'

/** Any status may follow any other. */
export async function changeStatus(request: AccountRequest): Promise<OrderStatusUpdate> {
  const order = await findOrderForStatusChange(request.tx, request.accountId, request.params.orderId)
  const { Status: asked, UpdatedAt: seenAt } = readBody(orderStatusBody, request.body)
  const Status = admitStatus(request.caller, order.Status, asked)
  // The sender's page still showed the order as open, so nobody has asked him whether to open it again.
  if (seenAt !== null && order.StatusChangedAt > seenAt && Status !== order.Status) refuseClosed(order)
  return { Status, UpdatedAt: await storeOrder(request, order, { Status }) }
}

/** The order keeps all that it holds; another status brings it back. */
export async function deleteOrder(request: AccountRequest) {
  const order = await findOrderForStatusChange(request.tx, request.accountId, request.params.orderId)
  refuseDeletion(request.caller)
  await storeOrder(request, order, { Status: OrderStatus.Deleted })
}

/** The status that a request asks for, if the caller may set it. */
export function admitStatus(caller: Caller, present: OrderStatus, asked: number): OrderStatus {
  const status = Object.values(OrderStatus).find((each) => each === asked)
  if (status === undefined) throw new Refusal(400, 'Неизвестный статус заказа')
  if (status === OrderStatus.Deleted && present !== OrderStatus.Deleted) refuseDeletion(caller)
  return status
}

function refuseDeletion(caller: Caller) {
  if (!hasRight(caller, DELETE_ORDERS)) throw new Refusal(403, 'Недостаточно прав для удаления заказа')
}
