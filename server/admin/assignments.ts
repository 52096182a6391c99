import { and, eq } from 'drizzle-orm'
import type { PgColumn, PgTable } from 'drizzle-orm/pg-core'
import { positionAssignment, roleAssignment } from '../../records/admin'
import type { Queries } from '../core/database'
import { findOwn } from '../core/ownRecords'
import { readBody } from '../core/readBody'
import type { AccountRequest } from '../core/requests'
import { accountRoles, positions, userAccountRoles, userPositions } from '../tables/admin'
import { isId } from '../tables/ids'
import { findPosition } from './positions'
import { findRole } from './roles'
import { findUser } from './users'

/*
 * The user editor saves in several requests. After one that fails it sends all of them again: so it is no error to give what
 * the user has already, or to take what he no longer has.
 */

export async function giveRole({ tx, accountId, params, body }: AccountRequest) {
  const user = await findUser(tx, accountId, params.userId, { lock: 'key share' })
  const { RoleId } = readBody(roleAssignment, body)
  const role = await findOwn(tx, accountRoles, accountId, RoleId, {
    unknown: 'Роль не найдена',
    foreign: 'Роль принадлежит другому аккаунту',
    lock: 'key share',
  })
  await tx.insert(userAccountRoles).values({ UserId: user.Id, RoleId: role.Id }).onConflictDoNothing()
}

export async function takeRole({ tx, accountId, params }: AccountRequest) {
  const user = await findUser(tx, accountId, params.userId)
  if (!(await exists(tx, accountRoles, params.roleId))) return
  const role = await findRole(tx, accountId, params.roleId)
  await tx.delete(userAccountRoles).where(and(eq(userAccountRoles.UserId, user.Id), eq(userAccountRoles.RoleId, role.Id)))
}

export async function assignPosition({ tx, accountId, params, body }: AccountRequest) {
  const position = await findPosition(tx, accountId, params.positionId, 'key share')
  const { UserId, IsHead } = readBody(positionAssignment, body)
  const user = await findUser(tx, accountId, UserId, { foreign: 'Пользователь принадлежит другому аккаунту', lock: 'key share' })
  await tx
    .insert(userPositions)
    .values({ UserId: user.Id, PositionId: position.Id, IsHead })
    .onConflictDoUpdate({ target: [userPositions.UserId, userPositions.PositionId], set: { IsHead } })
}

export async function releasePosition({ tx, accountId, params }: AccountRequest) {
  const user = await findUser(tx, accountId, params.userId)
  if (!(await exists(tx, positions, params.positionId))) return
  const position = await findPosition(tx, accountId, params.positionId)
  await tx.delete(userPositions).where(and(eq(userPositions.UserId, user.Id), eq(userPositions.PositionId, position.Id)))
}

const exists = async (tx: Queries, table: PgTable & { Id: PgColumn }, id: string | undefined) => isId(id) && (await tx.$count(table, eq(table.Id, id))) > 0
