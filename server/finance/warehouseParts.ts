import { desc, eq } from 'drizzle-orm'
import { stockMoveBody, type WarehousePart, warehousePartBody, type WarehouseStatus } from '../../records/finance'
import { roundRate } from '../../records/money'
import type { Queries } from '../core/database'
import { EVERYTHING, readList, readPage } from '../core/lists'
import { findOwn } from '../core/ownRecords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import { type AccountRequest, List } from '../core/requests'
import { supplyFinishedOrders } from '../orders/stock'
import { warehouseParts } from '../tables/finance'

type PartRow = typeof warehouseParts.$inferSelect

/** The whole stock, unless a part of the list is asked for. */
export async function listWarehouseParts({ tx, accountId, query }: AccountRequest) {
  const page = readPage(query, EVERYTHING)
  const isOwn = eq(warehouseParts.AccountId, accountId)
  const [parts, total] = await Promise.all([
    readList(tx.select().from(warehouseParts).where(isOwn).orderBy(desc(warehouseParts.OrderedAt), desc(warehouseParts.Id)), page),
    tx.$count(warehouseParts, isOwn),
  ])
  return new List(parts.map(toWarehousePart), total)
}

export const showWarehousePart = async ({ tx, accountId, params }: AccountRequest) => toWarehousePart(await findPart(tx, accountId, params.partId))

/** Equal parts stay apart: each was bought at its own price. */
export async function addWarehousePart({ tx, accountId, body }: AccountRequest) {
  const { AutoReceive, ...part } = readBody(warehousePartBody, body)
  refuseNoPieces(part.OrderedQuantity)
  const OrderedAt = new Date().toISOString()
  const received = AutoReceive && { ReceivedQuantity: part.OrderedQuantity, CurrentQuantity: part.OrderedQuantity, ReceivedAt: OrderedAt }
  const [added] = await tx
    .insert(warehouseParts)
    .values({ ...part, PurchasePrice: roundRate(part.PurchasePrice), AccountId: accountId, OrderedAt, ...received })
    .returning()
  return toWarehousePart(added!)
}

/** More may come than was ordered. */
export async function receivePart({ tx, accountId, params, body }: AccountRequest) {
  const part = await findPart(tx, accountId, params.partId, 'no key update')
  const Quantity = readPieces(body)
  const { left } = await supplyFinishedOrders(tx, { ...part, CurrentQuantity: part.CurrentQuantity + Quantity })
  return storePart(tx, part.Id, { ReceivedQuantity: part.ReceivedQuantity + Quantity, CurrentQuantity: left, ReceivedAt: new Date().toISOString() })
}

export async function writeOffPart({ tx, accountId, params, body }: AccountRequest) {
  const { Id, CurrentQuantity } = await findPart(tx, accountId, params.partId, 'no key update')
  const Quantity = readPieces(body)
  if (Quantity > CurrentQuantity) throw new Refusal(409, `Недостаточно запчастей на складе. Доступно: ${CurrentQuantity}`)
  return storePart(tx, Id, { CurrentQuantity: CurrentQuantity - Quantity })
}

/** Orders keep all that they say of the part. */
export async function deleteWarehousePart({ tx, accountId, params }: AccountRequest) {
  const { Id } = await findPart(tx, accountId, params.partId, 'update')
  await tx.delete(warehouseParts).where(eq(warehouseParts.Id, Id))
}

/** The part that a path names. Locked, it makes whatever moves its pieces take its turn, orders included. */
const findPart = (tx: Queries, accountId: string, partId: string | undefined, lock?: 'update' | 'no key update') =>
  findOwn(tx, warehouseParts, accountId, partId, { unknown: `Запчасть ${partId} не найдена`, foreign: 'Нет доступа к этой записи', lock })

function readPieces(body: unknown) {
  const { Quantity } = readBody(stockMoveBody, body)
  refuseNoPieces(Quantity)
  return Quantity
}

function refuseNoPieces(quantity: number) {
  if (quantity < 1) throw new Refusal(400, 'Количество должно быть больше 0')
}

async function storePart(tx: Queries, partId: string, change: Partial<PartRow>) {
  const [changed] = await tx.update(warehouseParts).set(change).where(eq(warehouseParts.Id, partId)).returning()
  return toWarehousePart(changed!)
}

const toWarehousePart = (row: PartRow): WarehousePart => ({
  Id: row.Id,
  Article: row.Article,
  Brand: row.Brand,
  Name: row.Name,
  SupplierCode: row.SupplierCode,
  OfferKey: row.OfferKey,
  PurchasePrice: row.PurchasePrice,
  OrderedQuantity: row.OrderedQuantity,
  ReceivedQuantity: row.ReceivedQuantity,
  CurrentQuantity: row.CurrentQuantity,
  OrderedAt: row.OrderedAt,
  ReceivedAt: row.ReceivedAt,
  StatusName: nameStatus(row),
})

function nameStatus({ CurrentQuantity, ReceivedQuantity }: Pick<WarehousePart, 'CurrentQuantity' | 'ReceivedQuantity'>): WarehouseStatus {
  if (CurrentQuantity > 0) return 'На складе'
  return ReceivedQuantity > 0 ? 'Списано в заказ' : 'Заказано'
}
