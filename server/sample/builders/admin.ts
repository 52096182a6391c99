import type { UserRoleName } from '../../../records/identity'
import type { AccessRight } from '../../../records/modules'
import type { Queries } from '../../core/database'
import { accountRoles, userAccountRoles, users } from '../../tables/admin'
import { newId } from '../../tables/ids'

export const uniqueAddress = (name: string) => `${name}-${newId()}@example.com`

/** Signs nobody in: no password has this hash. */
export const NO_PASSWORD = '-'

interface UserFields {
  Role?: UserRoleName
  FirstName?: string
  LastName?: string
  Email?: string
  PasswordHash?: string
  /** Held through a role of the account. */
  rights?: AccessRight[]
  roleName?: string
}

/** An employee of the account, unless another role is named; without an account a super-administrator. */
export async function makeUser(tx: Queries, accountId: string | null, { rights = [], roleName, ...fields }: UserFields = {}) {
  const userId = newId()
  await tx.insert(users).values({
    Id: userId,
    AccountId: accountId,
    Role: accountId ? 'Employee' : 'SuperAdmin',
    FirstName: 'Сергей',
    LastName: 'Дорохов',
    Email: uniqueAddress('dorohov'),
    PasswordHash: NO_PASSWORD,
    ...fields,
  })
  if (accountId && rights.length) {
    const roleId = newId()
    await tx.insert(accountRoles).values({ Id: roleId, AccountId: accountId, Name: roleName ?? `Роль ${roleId}`, AccessRights: rights })
    await tx.insert(userAccountRoles).values({ UserId: userId, RoleId: roleId })
  }
  return userId
}
