import { and, eq, or, type SQL, sql } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import type { Queries } from '../core/database'
import { phoneDigits } from '../search/search'
import { clients } from '../tables/clients'

/**
 * The account's client who has this number, however it is written: first among the main phones, then among the additional
 * ones, and of several the oldest. Nobody can delete him until the change is stored.
 */
export async function findClientByPhone(tx: Queries, accountId: string, phone: string): Promise<string | undefined> {
  const digits = phoneDigits(sql`${phone}::text`)
  const has = (column: PgColumn): SQL => sql`${phoneDigits(column)} = ${digits}`
  const [client] = await tx
    .select({ Id: clients.Id })
    .from(clients)
    // The index finds the digits in the search text, whatever else stands there.
    .where(and(eq(clients.AccountId, accountId), sql`${clients.Search} like '%' || ${digits} || '%'`, or(has(clients.Phone), has(clients.AdditionalPhone))))
    .orderBy(sql`${has(clients.Phone)} is true desc`, clients.CreatedAt, clients.Id)
    .limit(1)
    .for('key share')
  return client?.Id
}
