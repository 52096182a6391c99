import { getTableColumns, type InferInsertModel, sql } from 'drizzle-orm'
import type { PgColumn, PgTable } from 'drizzle-orm/pg-core'
import type { Queries } from './database'

export type TableWithId = PgTable & { Id: PgColumn }

/**
 * Stores many rows of the same fields. They travel as one value: with one for each field, the statement for a long order
 * would take longer to write than to carry out, and everybody would wait for it.
 */
export async function insertRows<Table extends TableWithId>(tx: Queries, table: Table, rows: (InferInsertModel<Table> & { Id: string })[]) {
  const [first] = rows
  if (!first) return
  const names = Object.keys(getTableColumns(table)).filter((name) => name in first)
  const columns = sql.join(names.map((name) => sql.identifier(name)), sql`, `)
  await tx.execute(sql`insert into ${table} (${columns}) select ${columns} from json_populate_recordset(null::${table}, ${JSON.stringify(rows)})`)
}
