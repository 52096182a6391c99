import { eq } from 'drizzle-orm'
import type { User } from '../../records/admin'
import type { AccountRequest } from '../core/requests'
import { users } from '../tables/admin'

export async function listUsers({ tx, accountId }: AccountRequest): Promise<User[]> {
  return tx.select(userFields).from(users).where(eq(users.AccountId, accountId)).orderBy(users.LastName, users.FirstName, users.Id)
}

/** What a user's record shows of him. */
const userFields = {
  Id: users.Id,
  FirstName: users.FirstName,
  LastName: users.LastName,
  MiddleName: users.MiddleName,
  Email: users.Email,
  Role: users.Role,
  IsActive: users.IsActive,
  CreatedAt: users.CreatedAt,
  LastLoginAt: users.LastLoginAt,
}
