import { and, desc, eq, isNull } from 'drizzle-orm'
import { cashOperationBody, CashOperationType, type CashOperation, type CashShift, discrepancyOf, shiftClosingBody, shiftOpeningBody } from '../../records/finance'
import { addUp, roundMoney } from '../../records/money'
import { displayName } from '../core/caller'
import { onDuplicate, type Queries } from '../core/database'
import { isOneOf, readList, readPage } from '../core/lists'
import { findOwn } from '../core/ownRecords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import { type AccountRequest, List } from '../core/requests'
import { cashOperations, cashShifts } from '../tables/finance'
import { isId } from '../tables/ids'

type ShiftRow = typeof cashShifts.$inferSelect

/** Null while the cash desk is closed. */
export async function showCurrentShift({ tx, accountId }: AccountRequest) {
  const open = await tx.select().from(cashShifts).where(and(eq(cashShifts.AccountId, accountId), isNull(cashShifts.ClosedAt)))
  const [shift] = await withOperations(tx, open)
  return shift ?? null
}

export async function listShifts({ tx, accountId, query }: AccountRequest) {
  const { skip: page, take } = readPage({ skip: query.page, take: query.pageSize }, 10)
  const isOwn = eq(cashShifts.AccountId, accountId)
  const shifts = await tx
    .select()
    .from(cashShifts)
    .where(isOwn)
    .orderBy(desc(cashShifts.OpenedAt), desc(cashShifts.Id))
    .limit(take)
    .offset(Math.max(0, page - 1) * take)
  return new List(await withOperations(tx, shifts), await tx.$count(cashShifts, isOwn))
}

export async function openShift({ tx, accountId, body, caller }: AccountRequest) {
  const { OpeningBalance } = readBody(shiftOpeningBody, body)
  const [opened] = await tx
    .insert(cashShifts)
    .values({ AccountId: accountId, OpeningBalance: roundMoney(OpeningBalance), OpenedByName: displayName(caller) })
    .returning()
    .catch(onDuplicate(() => new Refusal(409, 'Уже есть открытая смена. Закройте текущую смену перед открытием новой.')))
  return toShift(opened!, [])
}

export async function closeShift({ tx, accountId, params, body }: AccountRequest) {
  const row = await findShiftForChange(tx, accountId, params.shiftId)
  const { ClosingBalance, Notes } = readBody(shiftClosingBody, body)
  if (row.ClosedAt) throw new Refusal(409, 'Смена уже закрыта')
  const [shift] = await withOperations(tx, [row])
  const [closed] = await tx
    .update(cashShifts)
    .set({
      ClosedAt: new Date().toISOString(),
      ClosingBalance: roundMoney(ClosingBalance),
      Discrepancy: discrepancyOf(ClosingBalance, shift!.ExpectedBalance),
      Notes,
    })
    .where(eq(cashShifts.Id, row.Id))
    .returning()
  return toShift(closed!, shift!.Transactions)
}

export async function addCashOperation({ tx, accountId, params, body, caller }: AccountRequest) {
  const shift = await findShiftForChange(tx, accountId, params.shiftId)
  const operation = readBody(cashOperationBody, body)
  const Amount = roundMoney(operation.Amount)
  if (Amount <= 0) throw new Refusal(400, 'Сумма должна быть больше нуля')
  if (shift.ClosedAt) throw new Refusal(409, 'Нельзя добавлять операции в закрытую смену')
  const [added] = await tx
    .insert(cashOperations)
    .values({ ...operation, Amount, AccountId: accountId, ShiftId: shift.Id, PerformedByName: displayName(caller) })
    .returning(operationFields)
  return added!
}

export async function deleteCashOperation({ tx, accountId, params }: AccountRequest) {
  const shift = await findShiftForChange(tx, accountId, params.shiftId)
  const { transactionId } = params
  const isNamed = isId(transactionId) && and(eq(cashOperations.Id, transactionId), eq(cashOperations.ShiftId, shift.Id))
  if (!isNamed || !(await tx.$count(cashOperations, isNamed))) throw new Refusal(403, 'Нет доступа к этой операции')
  if (shift.ClosedAt) throw new Refusal(409, 'Смена уже закрыта')
  await tx.delete(cashOperations).where(isNamed)
}

/**
 * The shift that a path names, locked: changes of it and of its operations follow each other, and none comes after its
 * closing.
 */
const findShiftForChange = (tx: Queries, accountId: string, shiftId: string | undefined) =>
  findOwn(tx, cashShifts, accountId, shiftId, { unknown: `Смена ${shiftId} не найдена`, foreign: 'Нет доступа к этой смене', lock: 'no key update' })

/** What a reply shows of an operation. */
export const operationFields = {
  Id: cashOperations.Id,
  Type: cashOperations.Type,
  Amount: cashOperations.Amount,
  Description: cashOperations.Description,
  PerformedByName: cashOperations.PerformedByName,
  CreatedAt: cashOperations.CreatedAt,
}

export const latestFirst = [desc(cashOperations.CreatedAt), desc(cashOperations.Id)]

async function withOperations(tx: Queries, shifts: ShiftRow[]) {
  const operations = tx
    .select({ ShiftId: cashOperations.ShiftId, operation: operationFields })
    .from(cashOperations)
    .where(isOneOf(cashOperations.ShiftId, shifts.map(({ Id }) => Id)))
    .orderBy(...latestFirst)
  const operationsOf = new Map(shifts.map(({ Id }) => [Id, [] as CashOperation[]]))
  for (const { ShiftId, operation } of await readList(operations)) operationsOf.get(ShiftId)!.push(operation)
  return shifts.map((shift) => toShift(shift, operationsOf.get(shift.Id)!))
}

function toShift(row: ShiftRow, Transactions: CashOperation[]): CashShift {
  const TotalIncome = sumOfType(Transactions, CashOperationType.Income)
  const TotalExpense = sumOfType(Transactions, CashOperationType.Expense)
  const TotalCollection = sumOfType(Transactions, CashOperationType.Collection)
  return {
    Id: row.Id,
    OpenedAt: row.OpenedAt,
    OpenedByName: row.OpenedByName,
    ClosedAt: row.ClosedAt,
    OpeningBalance: row.OpeningBalance,
    ClosingBalance: row.ClosingBalance,
    ExpectedBalance: addUp([row.OpeningBalance, TotalIncome, -TotalExpense, -TotalCollection]),
    Discrepancy: row.Discrepancy,
    TotalIncome,
    TotalExpense,
    TotalCollection,
    Notes: row.Notes,
    Transactions,
  }
}

const sumOfType = (operations: CashOperation[], type: CashOperationType) => addUp(operations.filter(({ Type }) => Type === type).map(({ Amount }) => Amount))
