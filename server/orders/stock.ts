import { and, eq, inArray, lt, ne, notInArray, or, sql } from 'drizzle-orm'
import { Module } from '../../records/modules'
import { OrderStatus, statusesWithoutWork } from '../../records/orders'
import type { Queries } from '../core/database'
import { isOneOf } from '../core/lists'
import { storeRows } from '../core/storeRows'
import { findModulesOn } from '../core/workingModules'
import { warehouseParts } from '../tables/finance'
import { newId } from '../tables/ids'
import { orders, partLines } from '../tables/orders'
import type { OrderRow } from './findOrder'
import { findPartLines, type PartLine } from './orderLines'

type Part = typeof warehouseParts.$inferSelect
type Order = Pick<OrderRow, 'Id' | 'AccountId' | 'Status'>

/*
 * A piece is either in stock or held by an order's line. It moves under the lock of its warehouse part, and what a
 * line holds is read behind that lock: so no piece counts twice, however many write at once.
 */

/** Stores the part lines of an order and moves their pieces. Missing pieces are no obstacle: the line waits for them. */
export async function storePartLines(tx: Queries, order: Order, wanted: PartLine[]) {
  const partsBefore = await lockParts(tx, order, wanted)
  const linesBefore = await findPartLines(tx, order.Id)
  const stored = new Set(linesBefore.map((line) => line.Id))
  const wantedById = new Map(wanted.map((line) => [line.Id, line]))

  const parts = await followLines(tx, order, partsBefore, stored, wantedById)
  const tiesNewLines =
    wanted.some((line) => !stored.has(line.Id) && (line.PartId ?? line.OfferKey)) && (await findModulesOn(tx, order.AccountId)).includes(Module.Warehouse)
  const lines = wanted.map((line) => {
    if (stored.has(line.Id)) return line
    if (!tiesNewLines) return { ...line, PartId: null }
    if (line.PartId || !line.OfferKey) return line
    const part = orderPart(order.AccountId, line)
    parts.push(part)
    return { ...line, PartId: part.Id }
  })

  const moved = movePieces(parts, linesBefore, lines, !statusesWithoutWork.includes(order.Status))
  await storeRows(tx, warehouseParts, partsBefore, moved.parts)
  await storeRows(tx, partLines, linesBefore, moved.lines)
}

/** The warehouse parts from which the order's lines take their pieces, now or after the change. */
const lockParts = (tx: Queries, order: Order, wanted: PartLine[]) =>
  tx
    .select()
    .from(warehouseParts)
    .where(
      and(
        eq(warehouseParts.AccountId, order.AccountId),
        or(
          isOneOf(warehouseParts.Id, wanted.flatMap((line) => line.PartId ?? [])),
          inArray(warehouseParts.Id, tx.select({ Id: partLines.PartId }).from(partLines).where(eq(partLines.OrderId, order.Id))),
        ),
      ),
    )
    .orderBy(warehouseParts.Id)
    .for('no key update')

/**
 * A part that was ordered for a line and hasn't arrived yet follows the line: it changes with it, and is deleted with it
 * unless another line waits for it.
 */
async function followLines(tx: Queries, order: Order, parts: Part[], stored: Set<string>, wantedById: Map<string, PartLine>) {
  const followed: Part[] = []
  for (const part of parts) {
    const lineId = part.OrderedForLineId
    const isOnOrder = part.ReceivedQuantity === 0 && lineId !== null && stored.has(lineId)
    const line = isOnOrder ? wantedById.get(lineId) : undefined
    if (line) followed.push({ ...part, OrderedQuantity: line.Quantity, PurchasePrice: line.PurchasePrice })
    else if (!isOnOrder || [...wantedById.values()].some(({ PartId }) => PartId === part.Id) || (await isAwaited(tx, order, part))) followed.push(part)
  }
  return followed
}

/** Whether another order is to get pieces of a part. Its lines are read behind the part's lock, so none can join unseen. */
async function isAwaited(tx: Queries, order: Order, { Id }: Part) {
  const [line] = await tx
    .select({ Id: partLines.Id })
    .from(partLines)
    .innerJoin(orders, eq(orders.Id, partLines.OrderId))
    .where(and(eq(partLines.PartId, Id), ne(orders.Id, order.Id), notInArray(orders.Status, statusesWithoutWork)))
    .limit(1)
  return line !== undefined
}

/** A part chosen from a supplier's offer counts as ordered there. */
const orderPart = (accountId: string, line: PartLine): Part => ({
  Id: newId(),
  AccountId: accountId,
  Article: line.Article,
  Brand: line.Brand,
  Name: line.Name,
  SupplierCode: line.SupplierCode,
  OfferKey: line.OfferKey,
  PurchasePrice: line.PurchasePrice,
  OrderedQuantity: line.Quantity,
  ReceivedQuantity: 0,
  CurrentQuantity: 0,
  OrderedAt: line.CreatedAt,
  ReceivedAt: null,
  OrderedForLineId: line.Id,
})

/** The order puts everything back and takes anew what its lines need, as far as the stock goes. */
function movePieces(parts: Part[], linesBefore: PartLine[], lines: PartLine[], takesPieces: boolean) {
  const stock = new Map(parts.map((part) => [part.Id, part.CurrentQuantity]))
  for (const { PartId, HeldQuantity } of linesBefore) {
    const inStock = stock.get(PartId ?? '')
    if (inStock !== undefined) stock.set(PartId!, inStock + HeldQuantity)
  }
  const movedLines = lines.map((line) => {
    const inStock = stock.get(line.PartId ?? '')
    // Somebody has deleted the warehouse part.
    if (inStock === undefined) return { ...line, PartId: null, HeldQuantity: 0 }
    const taken = takesPieces ? Math.min(line.Quantity, inStock) : 0
    stock.set(line.PartId!, inStock - taken)
    return { ...line, HeldQuantity: taken }
  })
  return { lines: movedLines, parts: parts.map((part) => ({ ...part, CurrentQuantity: stock.get(part.Id)! })) }
}

/**
 * Gives the lines of finished orders the pieces for which they wait, the oldest line first: nobody may ever write these
 * orders again. All others take theirs with their next write. The part is locked, and with it every line that is tied to it.
 */
export async function supplyFinishedOrders(tx: Queries, { Id, CurrentQuantity }: Pick<Part, 'Id' | 'CurrentQuantity'>) {
  const missing = sql`${partLines.Quantity} - ${partLines.HeldQuantity}`
  // The database counts: hundreds of thousands of lines may wait.
  const waiting = tx
    .select({
      Id: partLines.Id,
      missing: sql<number>`${missing}`.as('missing'),
      missingBefore: sql<number>`sum(${missing}) over (order by ${partLines.CreatedAt}, ${partLines.Id}) - (${missing})`.as('missingBefore'),
    })
    .from(partLines)
    .innerJoin(orders, eq(orders.Id, partLines.OrderId))
    .where(and(eq(partLines.PartId, Id), lt(partLines.HeldQuantity, partLines.Quantity), inArray(orders.Status, [OrderStatus.Completed, OrderStatus.Closed])))
    .as('waiting')
  const [all] = await tx.select({ missing: sql<number>`coalesce(sum(${waiting.missing}), 0)` }).from(waiting)
  await tx
    .update(partLines)
    .set({ HeldQuantity: sql`${partLines.HeldQuantity} + least(${waiting.missing}, ${CurrentQuantity} - ${waiting.missingBefore})` })
    .from(waiting)
    .where(and(eq(partLines.Id, waiting.Id), lt(waiting.missingBefore, CurrentQuantity)))
  return { left: Math.max(0, CurrentQuantity - all!.missing) }
}
