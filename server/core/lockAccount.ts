import { eq } from 'drizzle-orm'
import { accounts } from '../tables/operator'
import type { Queries } from './database'

/** Lets changes that concern the account as a whole wait for each other. */
export const lockAccount = (tx: Queries, accountId: string) =>
  tx.select({ Id: accounts.Id }).from(accounts).where(eq(accounts.Id, accountId)).for('no key update')
