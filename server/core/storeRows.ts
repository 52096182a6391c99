import { getTableColumns, type InferInsertModel, type InferSelectModel, inArray, sql } from 'drizzle-orm'
import type { PgColumn, PgTable } from 'drizzle-orm/pg-core'
import { isDeepStrictEqual } from 'node:util'
import type { Queries } from './database'

type TableWithId = PgTable & { Id: PgColumn }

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

  if (presentById.size) await tx.delete(table).where(inArray(table.Id, [...presentById.keys()]))
  if (!changed.length) return
  const { Id: _, ...columns } = getTableColumns(table as TableWithId)
  const set = Object.fromEntries(Object.entries(columns).map(([key, column]) => [key, sql`excluded.${sql.identifier(column.name)}`]))
  await tx
    .insert(table)
    .values(changed as InferInsertModel<Table>[])
    .onConflictDoUpdate({ target: table.Id, set: set as never })
}
