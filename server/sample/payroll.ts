/*
 * Pays the masters for the months before the current one, in two parts each. It runs after the
 * orders are made, because it reads their service lines: first one order is excluded from pay,
 * then the remaining pay is summed by master and month and split into payments.
 */
import { and, desc, eq, isNotNull, ne, sql, sum } from 'drizzle-orm'
import { addUp } from '../../records/money'
import type { Queries } from '../core/database'
import { dayOf } from '../core/days'
import { settings } from '../core/settings'
import { orders, serviceLines } from '../tables/orders'
import { makeSalaryExclusion, makeSalaryPayment } from './builders/finance'
import { daysAgo } from './daysAgo'

/** The shop pays an advance on the 20th and the rest on the 5th of the next month. One order was done again under warranty. */
export async function makeSamplePayroll(tx: Queries, accountId: string) {
  const excludedId = await excludeWarrantyWork(tx, accountId)
  const today = dayOf(new Date().toISOString())
  for (const { MasterId, month, pay } of await sumPayByMonth(tx, accountId, excludedId)) {
    // The current month is still growing, so nothing is paid for it, not even an advance.
    if (month === today.slice(0, 7)) continue
    const [year, number] = month.split('-').map(Number)
    // Date.UTC carries over: day 0 of the next month is the last day of this one, and the month
    // after December is January of the next year.
    const dayOfMonth = (months: number, day: number) => new Date(Date.UTC(year!, number! - 1 + months, day)).toISOString().slice(0, 10)
    const period = { PeriodFrom: dayOfMonth(0, 1), PeriodTo: dayOfMonth(1, 0) }
    // Half the pay, rounded down to thousands: 47,500 gives an advance of 23,000 and leaves
    // 24,500.
    const advance = Math.floor(pay / 2000) * 1000
    const payments = [
      { Amount: advance, PaidAt: dayOfMonth(0, 20), Note: 'Аванс' },
      { Amount: addUp([pay, -advance]), PaidAt: dayOfMonth(1, 5), Note: 'Остаток за месяц' },
    ]
    // Skips payments that would be zero, such as the advance on pay below 2,000, and those whose
    // day is still to come.
    for (const payment of payments) if (payment.Amount > 0 && payment.PaidAt <= today) await makeSalaryPayment(tx, MasterId!, { ...payment, ...period })
  }
}

async function excludeWarrantyWork(tx: Queries, accountId: string) {
  // Takes the 21st latest line with a salary date, so the account needs at least that many; with
  // fewer, line is undefined and the next statement throws.
  const [line] = await tx
    .select({ OrderId: serviceLines.OrderId, MasterId: serviceLines.MasterId })
    .from(serviceLines)
    .innerJoin(orders, eq(orders.Id, serviceLines.OrderId))
    .where(and(eq(orders.AccountId, accountId), isNotNull(serviceLines.SalaryAt)))
    .orderBy(desc(serviceLines.SalaryAt))
    .offset(20)
    .limit(1)
  await makeSalaryExclusion(tx, accountId, line!.OrderId, { MasterId: line!.MasterId, Reason: 'Переделка по гарантии', CreatedAt: daysAgo(6) })
  return line!.OrderId
}

function sumPayByMonth(tx: Queries, accountId: string, excludedId: string) {
  // Uses the shop's time zone, so that work finished late on the last evening of a month isn't
  // counted by its UTC date.
  const month = sql<string>`to_char(${serviceLines.SalaryAt} at time zone ${settings.timeZone}, 'YYYY-MM')`
  // Grouping goes by the alias: the time zone is a bound parameter, and Postgres wouldn't take a
  // second copy of the expression for the same one. The sum arrives as text, hence mapWith.
  return tx
    .select({ MasterId: serviceLines.MasterId, month: month.as('month'), pay: sum(serviceLines.MasterPay).mapWith(Number) })
    .from(serviceLines)
    .innerJoin(orders, eq(orders.Id, serviceLines.OrderId))
    .where(and(eq(orders.AccountId, accountId), isNotNull(serviceLines.SalaryAt), ne(orders.Id, excludedId)))
    .groupBy(serviceLines.MasterId, sql`month`)
}
