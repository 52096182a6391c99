import type { InferInsertModel, InferSelectModel } from 'drizzle-orm'
import { isDeepStrictEqual } from 'node:util'
import type { Queries } from './database'
import { insertRows, type TableWithId } from './insertRows'
import { isOneOf } from './lists'

/**
 * Replaces the stored rows of a list by the wanted ones, and writes only what differs. Nobody else may change them
 * meanwhile: the caller has locked them, or what they belong to.
 */
export async function storeRows<Table extends TableWithId>(
  tx: Queries,
  table: Table,
  present: (InferSelectModel<Table> & { Id: string })[],
  wanted: (InferSelectModel<Table> & { Id: string })[],
) {
  const presentById = new Map(present.map((row) => [row.Id, row]))
  const changed = wanted.filter((row) => !isDeepStrictEqual(row, presentById.get(row.Id)))
  for (const { Id } of wanted) presentById.delete(Id)

  if (presentById.size) await tx.delete(table).where(isOneOf(table.Id, [...presentById.keys()]))
  await insertRows(tx, table, changed as (InferInsertModel<Table> & { Id: string })[], { replaces: true })
}
