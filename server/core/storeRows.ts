import { getTableColumns, type InferInsertModel, type InferSelectModel, sql } from 'drizzle-orm'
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
  const before = new Map<string, Row>(present.map((row) => [row.Id, row]))
  const wantedIds = new Set(wanted.map(({ Id }) => Id))
  const removed = present.filter(({ Id }) => !wantedIds.has(Id))
  if (removed.length) await tx.delete(table).where(isOneOf(table.Id, removed.map(({ Id }) => Id)))
  await updateRows(tx, table, before, wanted.filter(({ Id }) => before.has(Id)))
  await insertRows(tx, table, wanted.filter(({ Id }) => !before.has(Id)) as (InferInsertModel<Table> & { Id: string })[])
}

type Row = Record<string, unknown> & { Id: string }

/** Only the columns that change anywhere travel: beside a moved piece a part may hold long texts. */
async function updateRows(tx: Queries, table: TableWithId, before: Map<string, Row>, rows: Row[]) {
  const changes = (row: Row, name: string) => !isDeepStrictEqual(row[name], before.get(row.Id)![name])
  const names = Object.keys(getTableColumns(table)).filter((name) => rows.some((row) => changes(row, name)))
  if (!names.length) return
  const changed = rows.filter((row) => names.some((name) => changes(row, name)))
  const values = changed.map((row) => Object.fromEntries(['Id', ...names].map((name) => [name, row[name]])))
  const assignments = names.map((name) => sql`${sql.identifier(name)} = changed.${sql.identifier(name)}`)
  await tx.execute(sql`
    update ${table} set ${sql.join(assignments, sql`, `)}
    from json_populate_recordset(null::${table}, ${JSON.stringify(values)}) changed where ${table.Id} = changed."Id"`)
}
