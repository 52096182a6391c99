import { sql } from 'drizzle-orm'
import { type AnyPgColumn, bigint, boolean, index, integer, pgTable, text, uniqueIndex, uuid } from 'drizzle-orm/pg-core'
import type { UserRoleName } from '../../records/identity'
import { createdAt, moment, primaryId, sortedText } from './columns'
import { accounts } from './operator'

export const users = pgTable(
  'User',
  {
    Id: primaryId(),
    /** Null for a super-administrator. */
    AccountId: uuid().references(() => accounts.Id),
    Role: text().$type<UserRoleName>().notNull(),
    Email: text().notNull(),
    FirstName: sortedText().notNull().default(''),
    LastName: sortedText().notNull().default(''),
    MiddleName: text(),
    PasswordHash: text().notNull(),
    IsActive: boolean().notNull().default(true),
    IsEmailConfirmed: boolean().notNull().default(true),
    LastLoginAt: moment(),
    /** That of the screen on which he last signed in. */
    Language: text(),
    /** The key of the second factor, encrypted; one that waits for its first code counts as none. */
    TotpKey: text(),
    TotpEnabledAt: moment(),
    /** The 30-second step of the last accepted code: a code signs in once. */
    TotpLastStep: bigint({ mode: 'number' }),
    NotifySupportMessages: boolean().notNull().default(true),
    CreatedAt: createdAt(),
  },
  (table) => [uniqueIndex('User_Email').on(sql`lower(${table.Email})`), index().on(table.AccountId)],
)

export const accountRoles = pgTable(
  'AccountRole',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    Name: sortedText().notNull(),
    AccessRights: integer().array().notNull().default([]),
    CreatedAt: createdAt(),
  },
  (table) => [uniqueIndex('AccountRole_Name').on(table.AccountId, sql`lower(${table.Name})`)],
)

/** A role held by a user. */
export const userAccountRoles = pgTable(
  'UserAccountRole',
  {
    UserId: uuid().notNull().references(() => users.Id, { onDelete: 'cascade' }),
    RoleId: uuid().notNull().references(() => accountRoles.Id, { onDelete: 'cascade' }),
  },
  (table) => [uniqueIndex().on(table.UserId, table.RoleId), index().on(table.RoleId)],
)

/** A place in the shop's tree of positions. It gives no rights. */
export const positions = pgTable(
  'Position',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    Name: sortedText().notNull(),
    Description: text(),
    ParentId: uuid().references((): AnyPgColumn => positions.Id),
  },
  (table) => [index().on(table.AccountId), index().on(table.ParentId)],
)

/** A position held by a user. */
export const userPositions = pgTable(
  'UserPosition',
  {
    UserId: uuid().notNull().references(() => users.Id, { onDelete: 'cascade' }),
    PositionId: uuid().notNull().references(() => positions.Id, { onDelete: 'cascade' }),
    IsHead: boolean().notNull(),
  },
  (table) => [uniqueIndex().on(table.UserId, table.PositionId), index().on(table.PositionId)],
)
