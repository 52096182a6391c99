import { eq } from 'drizzle-orm'
import { accountLanguage, type AccountLanguageSetting } from '../../records/settings'
import { readBody } from '../core/readBody'
import type { AccountRequest } from '../core/requests'
import { accounts } from '../tables/operator'

/** Null until the account has chosen one: each browser then has its own. */
export async function showLanguage({ tx, accountId }: AccountRequest): Promise<AccountLanguageSetting | null> {
  const [account] = await tx.select({ Language: accounts.Language }).from(accounts).where(eq(accounts.Id, accountId))
  return account?.Language ? { Language: account.Language } : null
}

export async function changeLanguage({ tx, accountId, body }: AccountRequest): Promise<AccountLanguageSetting> {
  const { Language } = readBody(accountLanguage, body)
  await tx.update(accounts).set({ Language }).where(eq(accounts.Id, accountId))
  return { Language }
}
