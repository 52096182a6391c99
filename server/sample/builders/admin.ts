import type { AccessRight } from '../../../records/modules'
import type { Queries } from '../../core/database'
import { accountRoles, positions, userAccountRoles, userPositions, users } from '../../tables/admin'
import { newId } from '../../tables/ids'

export const uniqueAddress = (name: string) => `${name}-${newId()}@example.com`

/** Signs nobody in: no password has this hash. */
export const NO_PASSWORD = '-'

interface UserFields extends Partial<typeof users.$inferInsert> {
  /** Held through a role of his own. */
  rights?: AccessRight[]
  roleId?: string
}

/** An employee of the account, unless another role is named; without an account a super-administrator. */
export async function makeUser(tx: Queries, accountId: string | null, { rights = [], roleId, ...fields }: UserFields = {}) {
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
  const heldRoleId = accountId && rights.length ? await makeRole(tx, accountId, { AccessRights: rights }) : roleId
  if (heldRoleId) await tx.insert(userAccountRoles).values({ UserId: userId, RoleId: heldRoleId })
  return userId
}

export async function makeRole(tx: Queries, accountId: string, fields: Partial<typeof accountRoles.$inferInsert> = {}) {
  const roleId = newId()
  await tx.insert(accountRoles).values({ Id: roleId, AccountId: accountId, Name: `Роль ${roleId}`, ...fields })
  return roleId
}

interface PositionFields extends Partial<typeof positions.$inferInsert> {
  /** The users who hold it, and those who do so as its head. */
  holders?: string[]
  heads?: string[]
}

export async function makePosition(tx: Queries, accountId: string, { holders = [], heads = [], ...fields }: PositionFields = {}) {
  const positionId = newId()
  await tx.insert(positions).values({ Id: positionId, AccountId: accountId, Name: 'Механик', ...fields })
  for (const userId of [...heads, ...holders]) await tx.insert(userPositions).values({ UserId: userId, PositionId: positionId, IsHead: heads.includes(userId) })
  return positionId
}
