import { and, eq, getTableColumns, sql } from 'drizzle-orm'
import type { Queries } from '../core/database'
import { users } from '../tables/admin'
import { accounts } from '../tables/operator'

type User = typeof users.$inferSelect

/**
 * Failed sign-ins are counted for each e-mail. Those from an address where the user is signed in already have a count of
 * their own: so a stranger's guesses don't lock him out.
 */
export const FailedSignIn = { atKnownAddress: 'sign-in at a known address', elsewhere: 'sign-in' }

/** Under one key stand all spellings of an address that lead to the same user. */
export const emailKey = (typed: string, user?: User) => (user?.Email ?? typed).toLowerCase()

/** The account is deactivated or archived; false for a super-administrator. */
export const isAccountOff = sql<boolean>`exists (
  select from ${accounts} where ${accounts.Id} = ${users.AccountId} and (not ${accounts.IsActive} or ${accounts.IsArchived}))`

export async function findUserByEmail(tx: Queries, email: string): Promise<User | undefined> {
  const [user] = await tx.select().from(users).where(eq(sql`lower(${users.Email})`, sql`lower(${email})`))
  return user
}

/**
 * Reads a user and keeps others from changing him. Where his password was checked before, its hash is given too:
 * it may have changed meanwhile, and then nobody is found.
 */
export async function lockUser(tx: Queries, userId: string, passwordHash?: string) {
  const [user] = await tx
    .select({ ...getTableColumns(users), isAccountOff })
    .from(users)
    .where(and(eq(users.Id, userId), passwordHash === undefined ? undefined : eq(users.PasswordHash, passwordHash)))
    .for('no key update')
  return user
}
