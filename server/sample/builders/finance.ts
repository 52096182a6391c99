/*
 * Inserts the rows of the money side: masters with their salary payments and exclusions, cash
 * shifts with their operations, and parts in the warehouse. Each builder writes one row and
 * touches no other, so an operation does not change its shift's balances and a payment does not
 * look at what was earned.
 */
import { CashOperationType } from '../../../records/finance'
import type { Queries } from '../../core/database'
import { cashOperations, cashShifts, masters, salaryExclusions, salaryPayments, warehouseParts } from '../../tables/finance'
import { newId } from '../../tables/ids'

export async function makeMaster(tx: Queries, accountId: string, fields: Partial<typeof masters.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(masters).values({ Id, AccountId: accountId, FullName: 'Гусев Павел Андреевич', Phone: '+7 (900) 555-01-17', ...fields })
  return Id
}

export async function makeSalaryPayment(tx: Queries, masterId: string, fields: Partial<typeof salaryPayments.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(salaryPayments).values({ Id, MasterId: masterId, Amount: 10_000, PaidAt: '2026-03-14', ...fields })
  return Id
}

/** For all masters of the order, unless one is named. */
export async function makeSalaryExclusion(tx: Queries, accountId: string, orderId: string, fields: Partial<typeof salaryExclusions.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(salaryExclusions).values({ Id, AccountId: accountId, OrderId: orderId, ExcludedByUserName: 'Ольга Климова', ...fields })
  return Id
}

/** An open one, unless it says otherwise. */
export async function makeCashShift(tx: Queries, accountId: string, fields: Partial<typeof cashShifts.$inferInsert> = {}) {
  const Id = newId()
  // No closing time or balance is given here, which is what leaves the shift open.
  await tx.insert(cashShifts).values({ Id, AccountId: accountId, OpenedByName: 'Ольга Климова', OpeningBalance: 0, ...fields })
  return Id
}

export async function makeCashOperation(tx: Queries, accountId: string, shiftId: string, fields: Partial<typeof cashOperations.$inferInsert> = {}) {
  const Id = newId()
  // The amount is given without a sign; Type tells whether money came in or went out. The account
  // and the shift are passed separately and not compared.
  await tx.insert(cashOperations).values({
    Id,
    AccountId: accountId,
    ShiftId: shiftId,
    Type: CashOperationType.Income,
    Amount: 1000,
    Description: 'Оплата наличными',
    PerformedByName: 'Ольга Климова',
    ...fields,
  })
  return Id
}

/** Lies in the stock as it was ordered, ten pieces, unless its quantities are named. */
export async function makeWarehousePart(tx: Queries, accountId: string, fields: Partial<typeof warehouseParts.$inferInsert> = {}) {
  const Id = newId()
  // The three quantities are independent defaults. Naming OrderedQuantity 4 alone would leave 10
  // received and 10 in stock, so name all that differ.
  await tx.insert(warehouseParts).values({
    Id,
    AccountId: accountId,
    Article: 'W 811/80',
    Brand: 'MANN-FILTER',
    Name: 'Фильтр масляный',
    SupplierCode: 'manual',
    PurchasePrice: 520,
    OrderedQuantity: 10,
    ReceivedQuantity: 10,
    CurrentQuantity: 10,
    ...fields,
  })
  return Id
}
