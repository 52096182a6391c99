import { and, eq } from 'drizzle-orm'
import { roundRate } from '../../records/money'
import { defectBody, defectToPartBody, defectToServiceBody, type OrderDefect } from '../../records/orders'
import { findOrAddService } from '../catalogues/services'
import type { Queries } from '../core/database'
import { readList } from '../core/lists'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { isId } from '../tables/ids'
import { defects } from '../tables/orders'
import { findOrder, findOrderForChange, type OrderRow, withLines } from './findOrder'
import { newPartLine, newServiceLine } from './orderLines'
import { appendLines } from './storeOrder'

const defectFields = {
  Id: defects.Id,
  Description: defects.Description,
  Severity: defects.Severity,
  RecommendationText: defects.RecommendationText,
  ConvertedToServiceLineId: defects.ConvertedToServiceLineId,
  ConvertedToPartLineId: defects.ConvertedToPartLineId,
}

export async function listDefects({ tx, accountId, params }: AccountRequest): Promise<OrderDefect[]> {
  const order = await findOrder(tx, accountId, params.orderId)
  return readList(tx.select(defectFields).from(defects).where(eq(defects.OrderId, order.Id)).orderBy(defects.CreatedAt, defects.Id))
}

export async function addDefect({ tx, accountId, params, body }: AccountRequest) {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const [defect] = await tx
    .insert(defects)
    .values({ ...readBody(defectBody, body), OrderId: order.Id })
    .returning(defectFields)
  return defect!
}

export async function changeDefect({ tx, accountId, params, body }: AccountRequest) {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const { Id } = await findDefect(tx, order, params.defectId)
  return updateDefect(tx, Id, readBody(defectBody, body))
}

/** The lines that were made from it stay. */
export async function deleteDefect({ tx, accountId, params }: AccountRequest) {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const { Id } = await findDefect(tx, order, params.defectId)
  await tx.delete(defects).where(eq(defects.Id, Id))
}

export async function convertToService(request: AccountRequest) {
  const { tx, accountId, params, body } = request
  const order = await withLines(tx, await findOrderForChange(tx, accountId, params.orderId))
  const { Id, Description, ConvertedToServiceLineId } = await findDefect(tx, order, params.defectId)
  if (ConvertedToServiceLineId) throw new Refusal(409, 'Дефект уже превращён в строку работ')
  const { PricePerUnit } = readBody(defectToServiceBody, body)

  const service = await findOrAddService(tx, accountId, Description.slice(0, SERVICE_NAME_LENGTH).trim())
  const line = newServiceLine({ Id: service.Id, Name: Description }, { ClientPrice: roundRate(PricePerUnit ?? 0), ClientQuantity: 1 })
  await appendLines(request, order, { Services: [line] })
  return updateDefect(tx, Id, { ConvertedToServiceLineId: line.Id })
}

export async function convertToPart(request: AccountRequest) {
  const { tx, accountId, params, body } = request
  const order = await withLines(tx, await findOrderForChange(tx, accountId, params.orderId))
  const { Id, ConvertedToPartLineId } = await findDefect(tx, order, params.defectId)
  if (ConvertedToPartLineId) throw new Refusal(409, 'Дефект уже превращён в строку запчастей')
  const { PartName, Article, Brand, Qty, PricePerUnit } = readBody(defectToPartBody, body)
  if (Qty < 1) throw new Refusal(400, 'Количество должно быть больше 0')

  const line = newPartLine({ Name: PartName, Article: Article ?? '', Brand: Brand ?? '', SalePrice: roundRate(PricePerUnit), Quantity: Qty })
  await appendLines(request, order, { Parts: [line] })
  return updateDefect(tx, Id, { ConvertedToPartLineId: line.Id })
}

/** A description may be a whole story; the catalogue takes its beginning. */
const SERVICE_NAME_LENGTH = 128

async function updateDefect(tx: Queries, defectId: string, change: Partial<OrderDefect>) {
  const [defect] = await tx.update(defects).set(change).where(eq(defects.Id, defectId)).returning(defectFields)
  return defect!
}

/** Needs no lock of its own: whoever changes a defect has locked its order. */
async function findDefect(tx: Queries, order: OrderRow, defectId: string | undefined) {
  const [defect] = isId(defectId) ? await tx.select().from(defects).where(and(eq(defects.Id, defectId), eq(defects.OrderId, order.Id))) : []
  if (!defect) throw new Refusal(404, `Дефект ${defectId} не найден`)
  return defect
}
