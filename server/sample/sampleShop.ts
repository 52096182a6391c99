import { eq } from 'drizzle-orm'
import type { Queries } from '../core/database'
import { accounts } from '../tables/operator'
import { makeAccount } from './builders/operator'
import { makeSampleBookings } from './booking'
import { makeSampleCashDesk } from './cashDesk'
import { makeSampleCatalogue } from './catalogue'
import { makeSampleClients } from './clients'
import { daysAgo } from './daysAgo'
import { makeSampleDevTasks } from './devTasks'
import { makeSampleDocuments } from './documents'
import { makeSampleFindings } from './findings'
import { makeSampleOrders } from './orders'
import { makeSamplePayroll } from './payroll'
import { makeSampleSupport } from './support'
import { makeSampleTeam, SAMPLE_ADMINISTRATOR } from './team'
import { makeSampleUsage } from './usage'

/** A shop in the middle of its year, so that somebody who starts the service for the first time sees it alive. */
export async function makeSampleShop(tx: Queries, passwordHashes: { administrator: string; employee: string }) {
  const { accountId, administratorId } = await makeAccount(tx, {
    name: 'Гараж на Лесной',
    email: 'info@garage-lesnaya.example',
    administrator: { email: SAMPLE_ADMINISTRATOR, passwordHash: passwordHashes.administrator },
  })
  await tx.update(accounts).set({ CreatedAt: daysAgo(400) }).where(eq(accounts.Id, accountId))
  await makeSampleTeam(tx, accountId, administratorId, passwordHashes.employee)
  const catalogue = await makeSampleCatalogue(tx, accountId)
  await makeSampleClients(tx, accountId)
  await makeSampleDocuments(tx, accountId)
  await makeSampleOrders(tx, accountId, catalogue)
  await makeSampleFindings(tx, accountId)
  await makeSampleBookings(tx, accountId)
  await makeSamplePayroll(tx, accountId)
  await makeSampleCashDesk(tx, accountId)
  await makeSampleDevTasks(tx, accountId)
  await makeSampleSupport(tx, accountId)
  await makeSampleUsage(tx, accountId)
}
