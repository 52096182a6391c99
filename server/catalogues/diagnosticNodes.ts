/*
 * Reads and replaces an account's directory of diagnostic nodes. A save checks the names, takes
 * the account's lock, deletes the old rows, inserts the new ones and returns the directory as it
 * now stands. Rows that were there before can keep their ids.
 */
import { eq } from 'drizzle-orm'
import { diagnosticNodesBody } from '../../records/catalogues'
import type { Queries } from '../core/database'
import { lockAccount } from '../core/lockAccount'
import { insertRows } from '../core/insertRows'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { diagnosticNodes } from '../tables/catalogues'
import { keepIds } from '../tables/ids'

export const listDiagnosticNodes = ({ tx, accountId }: AccountRequest) => findNodes(tx, accountId)

/** Replaces the whole directory, so that two names can change places. */
export async function changeDiagnosticNodes({ tx, accountId, body }: AccountRequest) {
  const { Nodes } = readBody(diagnosticNodesBody, body)
  refuseUnusableNames(Nodes.map((node) => node.Name))

  // The account is locked because an empty directory has no rows to lock: two first saves would
  // otherwise both insert their lists.
  await lockAccount(tx, accountId)
  const replaced = await tx.delete(diagnosticNodes).where(eq(diagnosticNodes.AccountId, accountId)).returning({ Id: diagnosticNodes.Id })
  await insertRows(tx, diagnosticNodes, keepIds(Nodes, replaced).map((node) => ({ ...node, AccountId: accountId })))
  return findNodes(tx, accountId)
}

/**
 * Names must differ by more than case: «Ёлочка» and «ёЛОЧКА» clash. The reported row counts from
 * one, as a reader would.
 */
function refuseUnusableNames(names: string[]) {
  const earlier = new Set<string>()
  for (const [at, name] of names.entries()) {
    if (!name) throw new Refusal(400, `Пустое имя в строке ${at + 1}`)
    if (earlier.has(name.toLowerCase())) throw new Refusal(400, `Повторяющееся имя: «${name}»`)
    earlier.add(name.toLowerCase())
  }
}

const findNodes = (tx: Queries, accountId: string) =>
  tx
    .select({ Id: diagnosticNodes.Id, Name: diagnosticNodes.Name, SortOrder: diagnosticNodes.SortOrder })
    .from(diagnosticNodes)
    .where(eq(diagnosticNodes.AccountId, accountId))
    .orderBy(diagnosticNodes.SortOrder, diagnosticNodes.Id)
