import { desc, eq, type SQL } from 'drizzle-orm'
import { type SalaryExclusion, salaryExclusionBody } from '../../records/finance'
import { displayName } from '../core/caller'
import type { Queries } from '../core/database'
import { findOwn } from '../core/ownRecords'
import { readBody } from '../core/readBody'
import type { AccountRequest } from '../core/requests'
import { masters, salaryExclusions } from '../tables/finance'
import { orders } from '../tables/orders'

export const listSalaryExclusions = ({ tx, accountId }: AccountRequest) => findExclusions(tx, eq(salaryExclusions.AccountId, accountId))

/** Takes an order out of the salary report, for one master or for all. The order itself doesn't change. */
export async function addSalaryExclusion({ tx, accountId, body, caller }: AccountRequest) {
  const { OrderId, MasterId } = readBody(salaryExclusionBody, body)
  const order = await findOwn(tx, orders, accountId, OrderId, {
    unknown: `Заказ ${OrderId} не найден`,
    foreign: 'Нет доступа к этому заказу',
    lock: 'key share',
  })
  const master = MasterId
    ? await findOwn(tx, masters, accountId, MasterId, { unknown: 'Мастер не найден', foreign: 'Мастер не принадлежит этому аккаунту', lock: 'key share' })
    : null
  const [stored] = await tx
    .insert(salaryExclusions)
    .values({ AccountId: accountId, OrderId: order.Id, MasterId: master?.Id ?? null, ExcludedByUserName: displayName(caller) })
    // Changes nothing: only so does the database return the exclusion that is there already.
    .onConflictDoUpdate({ target: [salaryExclusions.OrderId, salaryExclusions.MasterId], set: { OrderId: order.Id } })
    .returning()
  const [exclusion] = await findExclusions(tx, eq(salaryExclusions.Id, stored!.Id))
  return exclusion!
}

export async function deleteSalaryExclusion({ tx, accountId, params }: AccountRequest) {
  const { exclusionId } = params
  const { Id } = await findOwn(tx, salaryExclusions, accountId, exclusionId, {
    unknown: `Исключение ${exclusionId} не найдено`,
    foreign: 'Нет доступа к этому исключению',
  })
  await tx.delete(salaryExclusions).where(eq(salaryExclusions.Id, Id))
}

async function findExclusions(tx: Queries, where: SQL): Promise<SalaryExclusion[]> {
  const rows = await tx
    .select({
      Id: salaryExclusions.Id,
      OrderNumber: orders.OrderNumber,
      MasterName: masters.FullName,
      CreatedAt: salaryExclusions.CreatedAt,
      ExcludedByUserName: salaryExclusions.ExcludedByUserName,
      Reason: salaryExclusions.Reason,
    })
    .from(salaryExclusions)
    .innerJoin(orders, eq(orders.Id, salaryExclusions.OrderId))
    .leftJoin(masters, eq(masters.Id, salaryExclusions.MasterId))
    .where(where)
    .orderBy(desc(salaryExclusions.CreatedAt), desc(salaryExclusions.Id))
  return rows.map((row) => ({ ...row, OrderNumber: String(row.OrderNumber) }))
}
