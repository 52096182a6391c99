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
  const wantedById = new Map(wanted.map((row) => [row.Id, row]))
  const removed = present.filter(({ Id }) => !wantedById.has(Id))
  if (removed.length) await tx.delete(table).where(isOneOf(table.Id, removed.map(({ Id }) => Id)))
  await updateRows(tx, table, present.flatMap((row) => (wantedById.has(row.Id) ? [{ before: row, after: wantedById.get(row.Id)! }] : [])))
  for (const { Id } of present) wantedById.delete(Id)
  await insertRows(tx, table, [...wantedById.values()] as (InferInsertModel<Table> & { Id: string })[])
}

type Row = Record<string, unknown>

/** Only the columns that change anywhere travel: beside a moved piece a part may hold long texts. */
async function updateRows(tx: Queries, table: TableWithId, rows: { before: Row; after: Row }[]) {
  const isChanged = (name: string) => rows.some(({ before, after }) => !isDeepStrictEqual(before[name], after[name]))
  const names = Object.keys(getTableColumns(table)).filter(isChanged)
  if (!names.length) return
  const changed = rows.filter(({ before, after }) => names.some((name) => !isDeepStrictEqual(before[name], after[name])))
  const values = changed.map(({ after }) => Object.fromEntries(['Id', ...names].map((name) => [name, after[name]])))
  const change = names.map((name) => sql`${sql.identifier(name)} = changed.${sql.identifier(name)}`)
  await tx.execute(sql`
    update ${table} set ${sql.join(change, sql`, `)}
    from json_populate_recordset(null::${table}, ${JSON.stringify(values)}) changed where ${table.Id} = changed."Id"`)
}
