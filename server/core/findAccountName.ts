import { eq } from 'drizzle-orm'
import { accounts } from '../tables/operator'
import type { Queries } from './database'

export async function findAccountName(tx: Queries, accountId: string) {
  const [account] = await tx.select({ Name: accounts.Name }).from(accounts).where(eq(accounts.Id, accountId))
  return account!.Name
}
