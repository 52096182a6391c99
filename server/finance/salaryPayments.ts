import { desc, eq } from 'drizzle-orm'
import { type SalaryPayment, salaryPaymentBody } from '../../records/finance'
import { DELETE_SALARY_PAYMENTS } from '../../records/modules'
import { roundMoney } from '../../records/money'
import { hasRight } from '../core/caller'
import { readList } from '../core/lists'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { salaryPayments } from '../tables/finance'
import { isId } from '../tables/ids'
import { findMaster } from './masters'

const paymentFields = {
  Id: salaryPayments.Id,
  Amount: salaryPayments.Amount,
  PaidAt: salaryPayments.PaidAt,
  PeriodFrom: salaryPayments.PeriodFrom,
  PeriodTo: salaryPayments.PeriodTo,
  Note: salaryPayments.Note,
}

export async function listSalaryPayments({ tx, accountId, params }: AccountRequest): Promise<SalaryPayment[]> {
  const master = await findMaster(tx, accountId, params.masterId)
  return readList(
    tx.select(paymentFields).from(salaryPayments).where(eq(salaryPayments.MasterId, master.Id)).orderBy(desc(salaryPayments.PaidAt), desc(salaryPayments.Id)),
  )
}

/**
 * The period is free: advances are paid before it, debts long after. Payments of one master follow each other, so that whoever
 * goes by what he was paid so far is refused if somebody else has paid him in the same moment.
 */
export async function addSalaryPayment({ tx, accountId, params, body }: AccountRequest) {
  const master = await findMaster(tx, accountId, params.masterId, 'no key update')
  const payment = readBody(salaryPaymentBody, body)
  const Amount = roundMoney(payment.Amount)
  if (Amount <= 0) throw new Refusal(400, 'Сумма выплаты должна быть больше нуля')
  const [added] = await tx
    .insert(salaryPayments)
    .values({ ...payment, Amount, MasterId: master.Id })
    .returning(paymentFields)
  return added!
}

export async function deleteSalaryPayment({ tx, accountId, params, caller }: AccountRequest) {
  const master = await findMaster(tx, accountId, params.masterId)
  const { paymentId } = params
  const [payment] = isId(paymentId) ? await tx.select().from(salaryPayments).where(eq(salaryPayments.Id, paymentId)) : []
  if (!payment) throw new Refusal(404, `Выплата ${paymentId} не найдена`)
  if (payment.MasterId !== master.Id) throw new Refusal(403, 'Нет доступа к этой выплате')
  if (!hasRight(caller, DELETE_SALARY_PAYMENTS)) throw new Refusal(403, 'Недостаточно прав для удаления выплаты')
  await tx.delete(salaryPayments).where(eq(salaryPayments.Id, payment.Id))
}
