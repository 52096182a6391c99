import { eq } from 'drizzle-orm'
import { OrderStatus, type WorkOrder } from '../../records/orders'
import { toClient, withoutPassport } from '../clients/clients'
import type { Queries } from '../core/database'
import { findOwn } from '../core/ownRecords'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { clients } from '../tables/clients'
import { masters } from '../tables/finance'
import { orders } from '../tables/orders'
import { findPartLines, findServiceLines, type PartLine, type ServiceLine, toPartLine, toServiceLine } from './orderLines'

export type OrderRow = typeof orders.$inferSelect

/** An order as it is stored, locked for a change. */
export interface LockedOrder extends OrderRow {
  Services: ServiceLine[]
  Parts: PartLine[]
}

/** The order that a path or a body names. */
export const findOrder = (tx: Queries, accountId: string, orderId: string | null | undefined, lock?: 'update') =>
  findOwn(tx, orders, accountId, orderId, { unknown: `Заказ ${orderId} не найден`, foreign: 'Нет доступа к этому заказу', lock })

/** The order that a path names, for a change of anything that belongs to it: others wait, and a closed one is refused. */
export async function findOrderForChange(tx: Queries, accountId: string, orderId: string | undefined): Promise<OrderRow> {
  const order = await findOrder(tx, accountId, orderId, 'update')
  refuseClosed(order)
  return order
}

/** The same for a change that may open the order again. */
export const findOrderForStatusChange = async (tx: Queries, accountId: string, orderId: string | undefined) =>
  withLines(tx, await findOrder(tx, accountId, orderId, 'update'))

/** As storeOrder takes it. */
export const withLines = async (tx: Queries, order: OrderRow): Promise<LockedOrder> => ({
  ...order,
  Services: await findServiceLines(tx, order.Id),
  Parts: await findPartLines(tx, order.Id),
})

/** Nothing of a closed order changes before its status does. */
export function refuseClosed(order: OrderRow) {
  if (order.Status === OrderStatus.Closed) throw new Refusal(409, 'Заказ закрыт. Чтобы редактировать — сначала смените статус.')
}

export async function showOrder({ tx, accountId, params }: AccountRequest): Promise<WorkOrder> {
  const { Id } = await findOrder(tx, accountId, params.orderId)
  const order = await findWorkOrder(tx, Id)
  const [client] = order.ClientId ? await tx.select().from(clients).where(eq(clients.Id, order.ClientId)) : []
  return { ...order, Client: client ? withoutPassport(toClient(client)) : null }
}

/** The order with its lines, as its editor gets it. */
export async function findWorkOrder(tx: Queries, orderId: string): Promise<WorkOrder> {
  const [order] = await tx
    .select({ row: orders, ReceptionManagerName: masters.FullName })
    .from(orders)
    .leftJoin(masters, eq(masters.Id, orders.ReceptionManagerId))
    .where(eq(orders.Id, orderId))
  const { row, ReceptionManagerName } = order!
  const services = await findServiceLines(tx, orderId)
  const parts = await findPartLines(tx, orderId)
  return {
    Id: row.Id,
    OrderNumber: String(row.OrderNumber),
    Status: row.Status,
    ClientId: row.ClientId,
    VehicleId: row.VehicleId,
    Notes: row.Notes,
    ReceptionManagerId: row.ReceptionManagerId,
    ReceptionManagerName,
    AssignedPostId: row.AssignedPostId,
    PlannedStartAt: row.PlannedStartAt,
    PlannedDurationMinutes: row.PlannedDurationMinutes,
    WorkOrderNumber: row.WorkOrderNumber,
    WorkOrderDate: row.WorkOrderDate,
    AcceptanceActNumber: row.AcceptanceActNumber,
    AcceptanceActDate: row.AcceptanceActDate,
    InvoiceNumber: row.InvoiceNumber,
    InvoiceDate: row.InvoiceDate,
    CompletionActNumber: row.CompletionActNumber,
    CompletionActDate: row.CompletionActDate,
    ContractNumber: row.ContractNumber,
    ContractDate: row.ContractDate,
    Services: services.map(toServiceLine),
    Parts: parts.map(toPartLine),
    CreatedAt: row.CreatedAt,
    UpdatedAt: row.UpdatedAt,
  }
}
