import { and, desc, eq, isNull } from 'drizzle-orm'
import { recommendationBody, recommendationCompletion, type VehicleRecommendation } from '../../records/clients'
import { displayName } from '../core/caller'
import type { Queries } from '../core/database'
import { readList } from '../core/lists'
import { findOwn } from '../core/ownRecords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { recommendations } from '../tables/clients'
import { isId } from '../tables/ids'
import { orders } from '../tables/orders'
import { findVehicle } from './vehicles'

export async function listRecommendations({ tx, accountId, params, query }: AccountRequest) {
  const vehicle = await findVehicle(tx, accountId, params.vehicleId)
  const isWanted = and(eq(recommendations.VehicleId, vehicle.Id), query.activeOnly === 'true' ? isNull(recommendations.CompletedAt) : undefined)
  const rows = await readList(tx.select().from(recommendations).where(isWanted).orderBy(desc(recommendations.CreatedAt), desc(recommendations.Id)))
  return rows.map(toRecommendation)
}

export async function addRecommendation({ tx, accountId, params, query, body, caller }: AccountRequest) {
  const vehicle = await findVehicle(tx, accountId, params.vehicleId, 'key share')
  const recommendation = readBody(recommendationBody, body)
  const [added] = await tx
    .insert(recommendations)
    .values({
      ...recommendation,
      VehicleId: vehicle.Id,
      CreatedByUserName: displayName(caller),
      CreatedInOrderId: await findOrderId(tx, accountId, query.createdInOrderId),
    })
    .returning()
  return toRecommendation(added!)
}

/** Completed twice, it keeps the date and the order of the first time. */
export async function completeRecommendation({ tx, accountId, params, body }: AccountRequest) {
  const recommendation = await findRecommendation(tx, accountId, params)
  const { CompletedInOrderId } = readBody(recommendationCompletion, body ?? {})
  if (recommendation.CompletedAt) return toRecommendation(recommendation)
  const [completed] = await tx
    .update(recommendations)
    .set({ CompletedAt: new Date().toISOString(), CompletedInOrderId: await findOrderId(tx, accountId, CompletedInOrderId) })
    .where(eq(recommendations.Id, recommendation.Id))
    .returning()
  return toRecommendation(completed!)
}

export async function deleteRecommendation({ tx, accountId, params }: AccountRequest) {
  const { Id } = await findRecommendation(tx, accountId, params)
  await tx.delete(recommendations).where(eq(recommendations.Id, Id))
}

async function findRecommendation(tx: Queries, accountId: string, { vehicleId, recommendationId }: AccountRequest['params']) {
  const vehicle = await findVehicle(tx, accountId, vehicleId, 'key share')
  const isThisOne = isId(recommendationId) ? eq(recommendations.Id, recommendationId) : undefined
  const [recommendation] = isThisOne ? await tx.select().from(recommendations).where(isThisOne).for('update') : []
  if (!recommendation) throw new Refusal(404, `Рекомендация ${recommendationId} не найдена`)
  if (recommendation.VehicleId !== vehicle.Id) throw new Refusal(403, 'Нет доступа к этой рекомендации')
  return recommendation
}

/** The id of the order in which a recommendation was made or completed; null outside of an order. */
async function findOrderId(tx: Queries, accountId: string, orderId: string | null | undefined) {
  if (!orderId) return null
  const { Id } = await findOwn(tx, orders, accountId, orderId, { unknown: `Заказ ${orderId} не найден`, foreign: 'Нет доступа к этому заказу' })
  return Id
}

const toRecommendation = (row: typeof recommendations.$inferSelect): VehicleRecommendation => ({
  Id: row.Id,
  Text: row.Text,
  DueAtMileage: row.DueAtMileage,
  DueAt: row.DueAt,
  CreatedAt: row.CreatedAt,
  CreatedByUserName: row.CreatedByUserName,
  CompletedAt: row.CompletedAt,
})
