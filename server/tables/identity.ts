import { boolean, index, pgTable, text, uuid } from 'drizzle-orm/pg-core'
import type { UsageEventType } from '../../records/identity'
import { createdAt, moment, primaryId } from './columns'
import { accounts } from './operator'
import { users } from './admin'

/** A device on which a user is signed in. An ended session is deleted. */
export const userSessions = pgTable(
  'UserSession',
  {
    Id: primaryId(),
    UserId: uuid().notNull().references(() => users.Id, { onDelete: 'cascade' }),
    /** Hash of the value in the refresh cookie. */
    TokenHash: text().notNull().unique(),
    /** The cookie outlives the browser, and the session 30 days without use; otherwise it's one day. */
    IsRemembered: boolean().notNull(),
    UserAgent: text(),
    IpAddress: text(),
    LastUsedAt: createdAt(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.UserId)],
)

/** A link in a letter: confirms an e-mail or sets a new password. One that must not work again is deleted. */
export const emailLinks = pgTable(
  'EmailLink',
  {
    Id: primaryId(),
    UserId: uuid().notNull().references(() => users.Id, { onDelete: 'cascade' }),
    Purpose: text().$type<'confirm' | 'reset'>().notNull(),
    TokenHash: text().notNull().unique(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.UserId)],
)

export const pushDevices = pgTable(
  'PushDevice',
  {
    Id: primaryId(),
    UserId: uuid().notNull().references(() => users.Id, { onDelete: 'cascade' }),
    Token: text().notNull().unique(),
    Platform: text().notNull(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.UserId)],
)

export const usageEvents = pgTable(
  'UsageEvent',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    /** Outlives the user. */
    UserId: uuid().notNull(),
    EventType: text().$type<UsageEventType>().notNull(),
    Path: text().notNull(),
    Component: text(),
    Label: text(),
    OccurredAt: moment().notNull(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.AccountId, table.CreatedAt), index().on(table.CreatedAt)],
)
