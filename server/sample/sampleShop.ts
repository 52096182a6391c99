import { accessRightOf, Module } from '../../records/modules'
import type { Queries } from '../core/database'
import { makeUser } from './builders/admin'
import { makeAccount } from './builders/operator'
import { makeSampleBookings } from './booking'
import { makeSampleCashDesk } from './cashDesk'
import { makeSampleCatalogue } from './catalogue'
import { makeSampleClients } from './clients'
import { makeSampleDocuments } from './documents'
import { makeSampleFindings } from './findings'
import { makeSampleOrders } from './orders'
import { makeSamplePayroll } from './payroll'

/** A shop in the middle of its year, so that somebody who starts the service for the first time sees it alive. */
export async function makeSampleShop(tx: Queries, passwordHashes: { administrator: string; employee: string }) {
  const { accountId } = await makeAccount(tx, {
    name: 'Гараж на Лесной',
    email: 'info@garage-lesnaya.example',
    administrator: { email: SAMPLE_ADMINISTRATOR, passwordHash: passwordHashes.administrator },
  })
  await makeUser(tx, accountId, {
    Email: SAMPLE_EMPLOYEE,
    PasswordHash: passwordHashes.employee,
    roleName: 'Приёмщик',
    rights: [Module.Clients, Module.Orders, Module.Inspection, Module.Photos, Module.Defects, Module.Recommendations, Module.Diagnostics].map(accessRightOf),
  })
  await makeUser(tx, accountId, {
    FirstName: 'Тимур',
    LastName: 'Алиев',
    Email: SAMPLE_CASHIER,
    PasswordHash: passwordHashes.employee,
    roleName: 'Кассир',
    rights: [accessRightOf(Module.CashDesk)],
  })
  await makeUser(tx, accountId, {
    FirstName: 'Нина',
    LastName: 'Белова',
    Email: SAMPLE_ACCOUNTANT,
    PasswordHash: passwordHashes.employee,
    roleName: 'Бухгалтер',
    rights: [accessRightOf(Module.Salary)],
  })
  await makeUser(tx, accountId, {
    FirstName: 'Вероника',
    LastName: 'Лапина',
    Email: SAMPLE_PLANNER,
    PasswordHash: passwordHashes.employee,
    roleName: 'Диспетчер',
    rights: [accessRightOf(Module.Planning)],
  })
  const catalogue = await makeSampleCatalogue(tx, accountId)
  await makeSampleClients(tx, accountId)
  await makeSampleDocuments(tx, accountId)
  await makeSampleOrders(tx, accountId, catalogue)
  await makeSampleFindings(tx, accountId)
  await makeSampleBookings(tx, accountId)
  await makeSamplePayroll(tx, accountId)
  await makeSampleCashDesk(tx, accountId)
}

export const SAMPLE_ADMINISTRATOR = 'klimova@garage-lesnaya.example'
export const SAMPLE_EMPLOYEE = 'dorohov@garage-lesnaya.example'
/* These have the employee's password. */
export const SAMPLE_CASHIER = 'aliev@garage-lesnaya.example'
export const SAMPLE_ACCOUNTANT = 'belova@garage-lesnaya.example'
export const SAMPLE_PLANNER = 'lapina@garage-lesnaya.example'
