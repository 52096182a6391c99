import { getTableColumns, type InferInsertModel, type InferSelectModel, inArray, sql } from 'drizzle-orm'
import type { PgColumn, PgTable } from 'drizzle-orm/pg-core'
import { isDeepStrictEqual } from 'node:util'
import type { Queries } from './database'

type TableWithId = PgTable & { Id: PgColumn }

/** Turns the rows of a list, locked or out of others' reach, into the wanted ones: only what differs is written. */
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
