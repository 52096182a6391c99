/*
 * Fills the cash desk of the sample shop with one shift for each working day. It reads the orders
 * already closed in the account, so they must be made first, and turns the smaller ones into cash
 * payments. Small sales and purchases fill up each day, and the balance is carried from shift to
 * shift.
 */
import { and, eq, gt } from 'drizzle-orm'
import { CashOperationType } from '../../records/finance'
import { orderTotal } from '../../records/lineAmounts'
import { addUp } from '../../records/money'
import type { Queries } from '../core/database'
import { dayOf } from '../core/days'
import { isOneOf } from '../core/lists'
import { orders, partLines, serviceLines } from '../tables/orders'
import { makeCashOperation, makeCashShift } from './builders/finance'
import { daysAgo } from './daysAgo'
import { shopDay, shopTime } from './shopClock'

/** What stays in the desk when the rest is taken to the bank. */
const FLOAT = 15_000

/** A month at the cash desk, up to the shift that is open now. Each begins with what the one before has left. */
export async function makeSampleCashDesk(tx: Queries, accountId: string) {
  const payments = await findCashPayments(tx, accountId)
  const days = listWorkingDays()
  let OpeningBalance = FLOAT

  for (const [at, day] of days.entries()) {
    const timeOf = (clock: string) => shopTime(day, clock)
    const cashier = cashiers[at % 3]!
    // The remainders rotate the lists: shift 6 sells sales[2] for 300, buys purchases[1] for 600
    // and sells sales[0] for 350. What lies later than now is dropped, so the open shift shows
    // only what has happened. A payment on a day without a shift is left out.
    const operations = [
      ...payments.filter(({ CreatedAt }) => dayOf(CreatedAt) === day),
      { Type: CashOperationType.Income, ...sales[at % sales.length]!, CreatedAt: timeOf('10:20') },
      { Type: CashOperationType.Expense, ...purchases[at % purchases.length]!, CreatedAt: timeOf('11:40') },
      { Type: CashOperationType.Income, ...sales[(at + 2) % sales.length]!, CreatedAt: timeOf('16:05') },
    ].filter(({ CreatedAt }) => CreatedAt < new Date().toISOString())
    // Income adds and the rest subtracts. Shift 0 without order payments gives 15,000 + 350 −
    // 1,850 + 300 = 13,800.
    let balance = addUp([OpeningBalance, ...operations.map((each) => (each.Type === CashOperationType.Income ? each.Amount : -each.Amount))])

    const isOpen = at === days.length - 1
    if (!isOpen && balance > 2 * FLOAT) {
      // Whole thousands go to the bank: of 34,750 the surplus is 19,000, which leaves 15,750. At
      // least FLOAT remains.
      const surplus = Math.floor((balance - FLOAT) / 1000) * 1000
      operations.push({ Type: CashOperationType.Collection, Amount: surplus, Description: 'Инкассация в банк', CreatedAt: timeOf('19:30') })
      balance = addUp([balance, -surplus])
    }
    // Shifts without an entry have counted right. The month has at least 25 shifts, so entry 20
    // falls on a closed one.
    const { Discrepancy = 0, Notes = null } = miscounts[at] ?? {}
    // What was counted, not what was expected: 20,000 with a discrepancy of −150 closes at 19,850,
    // and the next shift opens with that.
    const ClosingBalance = addUp([balance, Discrepancy])
    const shift = await makeCashShift(tx, accountId, {
      OpenedAt: timeOf('08:50'),
      OpenedByName: cashier,
      OpeningBalance,
      ...(!isOpen && { ClosedAt: timeOf('20:10'), ClosingBalance, Discrepancy, Notes }),
    })
    for (const operation of operations) await makeCashOperation(tx, accountId, shift, { ...operation, PerformedByName: cashier })
    OpeningBalance = ClosingBalance
  }
}

/** The shop is closed on Sundays. Until noon there is little to see of a day. */
const listWorkingDays = () =>
  Array.from({ length: 31 }, (_, at) => shopDay(30 - at)).filter(
    (day) => new Date(day).getUTCDay() !== 0 && shopTime(day, '12:00') < new Date().toISOString(),
  )

/** Larger sums are paid by card. */
const MOST_CASH = 10_000

async function findCashPayments(tx: Queries, accountId: string) {
  // 32 days reach past the 31 that are listed. Orders not closed have a null ClosedAt, which the
  // comparison leaves out, so the assertion below holds.
  const paid = await tx.select().from(orders).where(and(eq(orders.AccountId, accountId), gt(orders.ClosedAt, daysAgo(32))))
  const ids = paid.map(({ Id }) => Id)
  const services = await tx.select().from(serviceLines).where(isOneOf(serviceLines.OrderId, ids))
  const parts = await tx.select().from(partLines).where(isOneOf(partLines.OrderId, ids))
  // Lines are matched to their orders in memory. An order of exactly 10,000 is no longer cash.
  return paid
    .map(({ Id, OrderNumber, ClosedAt }) => ({
      Type: CashOperationType.Income as CashOperationType,
      Amount: orderTotal({ Services: services.filter(({ OrderId }) => OrderId === Id), Parts: parts.filter(({ OrderId }) => OrderId === Id) }),
      Description: `Оплата заказ-наряда ${OrderNumber}`,
      CreatedAt: ClosedAt!,
    }))
    .filter(({ Amount }) => Amount < MOST_CASH)
}

/**
 * The loop counts on three entries: two shifts in three have the first cashier.
 */
const cashiers = ['Ольга Климова', 'Ольга Климова', 'Тимур Алиев']

/**
 * The day's second sale lies two places on, so the list needs more than two entries for the sales
 * to differ.
 */
const sales = [
  { Amount: 350, Description: 'Омывающая жидкость, 5 л' },
  { Amount: 600, Description: 'Щётки стеклоочистителя' },
  { Amount: 300, Description: 'Подкачка и осмотр колёс' },
  { Amount: 1150, Description: 'Масло на долив, 1 л' },
]

/**
 * Five purchases against four sales repeat the same day only after 20 shifts.
 */
const purchases = [
  { Amount: 1850, Description: 'Ветошь, перчатки, очиститель' },
  { Amount: 600, Description: 'Доставка запчастей' },
  { Amount: 480, Description: 'Вода в клиентскую зону' },
  { Amount: 1290, Description: 'Бумага и картридж' },
  { Amount: 350, Description: 'Такси за деталью' },
]

/** By the shift's place in the month. */
const miscounts: Record<number, { Discrepancy: number; Notes: string }> = {
  5: { Discrepancy: -150, Notes: 'Ошиблись со сдачей' },
  13: { Discrepancy: 40, Notes: 'Клиент не взял сдачу' },
  20: { Discrepancy: -500, Notes: 'Пересчитали дважды, чека на 500 ₽ нет' },
}
