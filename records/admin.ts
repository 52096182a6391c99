import Type, { type Static } from 'typebox'
import { emailAddress, flag, id, name, oneOf, optional, password, required, text, wholeNumber } from './fields'
import { UserRole, type UserRoleName } from './identity'
import type { AccessRight } from './modules'

export interface User {
  Id: string
  FirstName: string
  LastName: string
  MiddleName: string | null
  Email: string
  Role: UserRoleName
  IsActive: boolean
  CreatedAt: string
  LastLoginAt: string | null
}

/** A user with what he holds in his account. */
export interface UserDetails extends User {
  Roles: HeldRole[]
  Positions: HeldPosition[]
}
export interface HeldRole {
  RoleId: string
  RoleName: string
}
export interface HeldPosition {
  PositionId: string
  PositionName: string
  IsHead: boolean
}

/** Nobody becomes a super-administrator by a request. */
const accountUserRole = oneOf({ AccountAdmin: UserRole.AccountAdmin, Employee: UserRole.Employee })

export const newUserRequest = Type.Object({
  FirstName: required(name),
  LastName: required(name),
  Email: emailAddress,
  Password: password,
  MiddleName: optional(name),
  Role: accountUserRole,
})

export const userUpdate = Type.Object({
  FirstName: name,
  LastName: name,
  MiddleName: optional(name),
  /** Left out by whoever hasn't changed it. */
  IsActive: optional(flag),
})

export const userRoleChange = Type.Object({ Role: accountUserRole })

/** A named set of rights, held by users of its account. */
export interface AccountRole {
  Id: string
  Name: string
  /** Also those of sub-modules that the account can't use now. */
  AccessRights: AccessRight[]
  CreatedAt: string
}
export const accountRoleBody = Type.Object({ Name: required(name), AccessRights: Type.Array(wholeNumber, { maxItems: 100 }) })
export type AccountRoleBody = Static<typeof accountRoleBody>

export const roleAssignment = Type.Object({ RoleId: id })

export interface PositionCard {
  Id: string
  Name: string
  Description: string | null
  /** Null for a root of the tree. */
  ParentId: string | null
}
/** A position in its account's tree. */
export interface Position extends PositionCard {
  Children: Position[]
  Users: { UserId: string; IsHead: boolean }[]
}
export const positionBody = Type.Object({
  Name: required(name, 'Введите название должности'),
  Description: optional(text),
  ParentId: optional(id),
})

export const positionAssignment = Type.Object({ UserId: id, IsHead: flag })
