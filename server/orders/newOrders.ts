import { eq, sql } from 'drizzle-orm'
import { newOrderBody, type WorkOrder } from '../../records/orders'
import type { Queries } from '../core/database'
import { readBody } from '../core/readBody'
import type { AccountRequest } from '../core/requests'
import { searchFields } from '../search/orderSearch'
import { newId } from '../tables/ids'
import { accounts } from '../tables/operator'
import { orders } from '../tables/orders'
import { findWorkOrder } from './findOrder'
import { notifyOfNewOrder } from './newOrderNotice'
import { findClientAndVehicle } from './orderReferences'

export async function addOrder(request: AccountRequest): Promise<WorkOrder> {
  const { tx, accountId, body } = request
  const { Notes, ...named } = readBody(newOrderBody, body)
  const references = await findClientAndVehicle(tx, accountId, named)
  const orderId = await createOrder(tx, accountId, { Notes, ...references })
  await notifyOfNewOrder(request, orderId)
  return findWorkOrder(tx, orderId)
}

/** Stores a new order under the account's next number and gives back its id. */
export async function createOrder(tx: Queries, accountId: string, order: Partial<typeof orders.$inferInsert>) {
  const [account] = await tx
    .update(accounts)
    .set({ LastOrderNumber: sql`${accounts.LastOrderNumber} + 1` })
    .where(eq(accounts.Id, accountId))
    .returning({ OrderNumber: accounts.LastOrderNumber })
  const { OrderNumber } = account!
  const { ClientId = null, VehicleId = null } = order
  const Id = newId()
  // Taken here, behind the account's lock, so that the numbers follow the time.
  const now = new Date().toISOString()
  await tx.insert(orders).values({
    CreatedAt: now,
    UpdatedAt: now,
    StatusChangedAt: now,
    ...order,
    Id,
    AccountId: accountId,
    OrderNumber,
    ...searchFields({ Id, OrderNumber, ClientId, VehicleId }),
  })
  return Id
}
