import { desc, eq } from 'drizzle-orm'
import { roundMoney } from '../../records/money'
import { depositBody, type OrderDeposit } from '../../records/orders'
import type { Queries } from '../core/database'
import { readList } from '../core/lists'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { isId } from '../tables/ids'
import { deposits } from '../tables/orders'
import { findOrder, findOrderForChange, type OrderRow } from './findOrder'

const depositFields = { Id: deposits.Id, Amount: deposits.Amount, CreatedAt: deposits.CreatedAt }

export async function listDeposits({ tx, accountId, params }: AccountRequest): Promise<OrderDeposit[]> {
  const order = await findOrder(tx, accountId, params.orderId)
  return readList(tx.select(depositFields).from(deposits).where(eq(deposits.OrderId, order.Id)).orderBy(desc(deposits.CreatedAt), desc(deposits.Id)))
}

export async function addDeposit({ tx, accountId, params, body }: AccountRequest) {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const [deposit] = await tx
    .insert(deposits)
    .values({ OrderId: order.Id, Amount: readAmount(body) })
    .returning(depositFields)
  return deposit!
}

export async function changeDeposit({ tx, accountId, params, body }: AccountRequest) {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const { Id } = await findDeposit(tx, order, params.depositId)
  const [deposit] = await tx
    .update(deposits)
    .set({ Amount: readAmount(body) })
    .where(eq(deposits.Id, Id))
    .returning(depositFields)
  return deposit!
}

export async function deleteDeposit({ tx, accountId, params }: AccountRequest) {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const { Id } = await findDeposit(tx, order, params.depositId)
  await tx.delete(deposits).where(eq(deposits.Id, Id))
}

function readAmount(body: unknown) {
  const amount = roundMoney(readBody(depositBody, body).Amount)
  if (amount <= 0) throw new Refusal(400, 'Сумма должна быть больше нуля')
  return amount
}

async function findDeposit(tx: Queries, order: OrderRow, depositId: string | undefined) {
  const [deposit] = isId(depositId) ? await tx.select().from(deposits).where(eq(deposits.Id, depositId)) : []
  if (!deposit) throw new Refusal(404, `Задаток ${depositId} не найден`)
  if (deposit.OrderId !== order.Id) throw new Refusal(403, 'Нет доступа к этому задатку')
  return deposit
}
