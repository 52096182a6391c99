import { and, eq } from 'drizzle-orm'
import { clientTypeLabels } from '../../records/clients'
import { displayName } from '../core/caller'
import type { AccountRequest } from '../core/requests'
import { messageChat } from '../notices/notices'
import { clients, vehicles } from '../tables/clients'
import { accounts } from '../tables/operator'
import { orders } from '../tables/orders'

/** Tells the operator of a new order, if he wants to hear of this account's. Who the client is stays in the shop. */
export async function notifyOfNewOrder({ tx, afterCommit, caller }: AccountRequest, orderId: string) {
  const [order] = await tx
    .select({
      OrderNumber: orders.OrderNumber,
      AccountName: accounts.Name,
      ClientType: clients.ClientType,
      VehicleName: vehicles.Name,
    })
    .from(orders)
    .innerJoin(accounts, and(eq(accounts.Id, orders.AccountId), accounts.NotifyNewOrders))
    .leftJoin(clients, eq(clients.Id, orders.ClientId))
    .leftJoin(vehicles, eq(vehicles.Id, orders.VehicleId))
    .where(eq(orders.Id, orderId))
  if (!order) return
  const lines = [
    `Новый заказ-наряд №${order.OrderNumber}`,
    `Автосервис: ${order.AccountName}`,
    order.ClientType !== null && `Клиент: ${clientTypeLabels[order.ClientType]}`,
    order.VehicleName && `Автомобиль: ${order.VehicleName}`,
    `Приёмщик: ${displayName(caller)}`,
  ]
  messageChat({ afterCommit }, null, lines.filter(Boolean).join('\n'))
}
