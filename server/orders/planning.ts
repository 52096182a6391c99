/*
 * Serves the planning calendar: listPlan gives the orders that touch a range of time, and
 * planOrder moves one order to another time or post. Both end in findEntries, so a moved order
 * comes back in the same shape as in the list. An order without a duration is treated as lasting
 * USUAL_MINUTES, in the filter as well as when it is moved.
 */
import { and, eq, gt, lt, notInArray, type SQL, sql } from 'drizzle-orm'
import { type OrderPlanningEntry, planningBody, planningRange, statusesWithoutWork, USUAL_MINUTES } from '../../records/orders'
import type { Queries } from '../core/database'
import { readList } from '../core/lists'
import { isRecord, readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { vehicles } from '../tables/clients'
import { orders } from '../tables/orders'
import { findOrderForChange, withLines } from './findOrder'
import { findPostId } from './orderReferences'
import { storeOrder } from './storeOrder'

/** The orders whose planned time touches the range: one that runs over midnight stands on both days. */
export function listPlan({ tx, accountId, query }: AccountRequest) {
  const { from, to } = readRange(query)
  const minutes = (count: SQL) => sql`${count} * interval '1 minute'`
  // Tells how far back to look. Without it the index would give every earlier order.
  const longest = sql`(select greatest(${USUAL_MINUTES}, max(${orders.PlannedDurationMinutes})) from ${orders} where ${orders.AccountId} = ${accountId})`
  // An order is in when it starts before `to` and ends after `from`, both strictly. The bound with
  // `longest` doesn't change the result, only narrows the search: if the longest order takes 300
  // minutes, nothing starting 300 minutes or more before `from` can reach it. `greatest` ignores
  // null in PostgreSQL, so an account without durations still looks back by the usual length.
  return findEntries(
    tx,
    and(
      eq(orders.AccountId, accountId),
      lt(orders.PlannedStartAt, to),
      gt(orders.PlannedStartAt, sql`${from}::timestamptz - ${minutes(longest)}`),
      sql`${orders.PlannedStartAt} + ${minutes(sql`coalesce(${orders.PlannedDurationMinutes}, ${USUAL_MINUTES})`)} > ${from}`,
      notInArray(orders.Status, statusesWithoutWork),
    ),
  )
}

/**
 * Unreadable dates and a range that isn't longer than zero end in the same message. Errors other
 * than a Refusal are passed on, so a real failure isn't reported as bad input.
 */
function readRange(query: AccountRequest['query']) {
  try {
    const range = readBody(planningRange, query)
    if (range.from < range.to) return range
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
  }
  throw new Refusal(400, "Параметр 'to' должен быть больше 'from'")
}

/** Gives the order another time, another post, or both. What the body leaves out stays: a colleague may have changed it meanwhile. */
export async function planOrder(request: AccountRequest): Promise<OrderPlanningEntry> {
  const { tx, accountId, params, body } = request
  const order = await withLines(tx, await findOrderForChange(tx, accountId, params.orderId))
  // Stands in for the fields that the body leaves out. A null duration is filled in here, so
  // moving such an order also stores the usual length.
  const present = { PlannedStartAt: order.PlannedStartAt, PlannedDurationMinutes: order.PlannedDurationMinutes ?? USUAL_MINUTES, AssignedPostId: order.AssignedPostId }
  // Only an object is merged. Spreading an array would yield the present plan and accept a
  // senseless body as a move that changes nothing.
  const plan = readBody(planningBody, isRecord(body) ? { ...present, ...body } : body)
  const AssignedPostId = await findPostId(tx, accountId, plan.AssignedPostId)
  // No post is a valid choice; the refusal is for an id that was given but not found.
  if (plan.AssignedPostId && !AssignedPostId) throw new Refusal(404, 'Пост не найден')

  // Zero means no duration and is stored as null.
  const PlannedDurationMinutes = plan.PlannedDurationMinutes > 0 ? plan.PlannedDurationMinutes : null
  await storeOrder(request, order, { PlannedStartAt: plan.PlannedStartAt, PlannedDurationMinutes, AssignedPostId })
  // Read after storing and in the same transaction, so it shows the new plan. There is no filter
  // by status, so the order is found even if the calendar would leave it out.
  const [entry] = await findEntries(tx, eq(orders.Id, order.Id))
  return entry!
}

/**
 * The left join keeps orders without a vehicle, and absent names become empty strings. The id
 * settles the order of those that start at the same moment.
 */
const findEntries = (tx: Queries, where: SQL | undefined): Promise<OrderPlanningEntry[]> =>
  readList(
    tx
      .select({
        Id: orders.Id,
        OrderNumber: sql<string>`${orders.OrderNumber}::text`,
        ClientName: sql<string>`coalesce(${orders.ClientName}, '')`,
        VehicleName: sql<string>`coalesce(${vehicles.Name}, '')`,
        VehicleLicensePlate: sql<string>`coalesce(${vehicles.LicensePlate}, '')`,
        Status: orders.Status,
        PlannedStartAt: orders.PlannedStartAt,
        PlannedDurationMinutes: orders.PlannedDurationMinutes,
        AssignedPostId: orders.AssignedPostId,
      })
      .from(orders)
      .leftJoin(vehicles, eq(vehicles.Id, orders.VehicleId))
      .where(where)
      .orderBy(orders.PlannedStartAt, orders.Id),
  )
