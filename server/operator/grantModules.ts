/*
 * Brings an account's stored modules into line with the list in the request, then reads the
 * account again for the reply.
 */
import { and, eq, notInArray } from 'drizzle-orm'
import { modulesGrant } from '../../records/modules'
import { lockAccount } from '../core/lockAccount'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { isModule } from '../core/workingModules'
import { accountModules } from '../tables/operator'
import { findAccount } from './accounts'

/** Replaces the set of sub-modules that the account may use. */
export async function grantModules({ tx, params, body }: UserRequest) {
  const account = await findAccount(tx, params.accountId)
  const { Modules } = readBody(modulesGrant, body)
  if (!Modules.every(isModule)) throw new Refusal(400, 'Неизвестный модуль')

  // Two operators saving at once would otherwise mix their deletes and inserts and leave a set
  // that neither chose.
  await lockAccount(tx, account.Id)
  await tx.delete(accountModules).where(and(eq(accountModules.AccountId, account.Id), notInArray(accountModules.Module, Modules)))
  // Drizzle throws on an insert without values. Going from A and B to B and C deletes A and adds
  // C, while B conflicts and keeps its row.
  if (Modules.length) {
    await tx
      .insert(accountModules)
      .values(Modules.map((module) => ({ AccountId: account.Id, Module: module })))
      .onConflictDoNothing()
  }
  return findAccount(tx, account.Id)
}
