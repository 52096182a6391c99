import { sql } from 'drizzle-orm'
import { boolean, index, integer, pgTable, smallint, text, uniqueIndex, uuid } from 'drizzle-orm/pg-core'
import type { UserRoleName } from '../../records/identity'
import type { ModuleId } from '../../records/modules'
import { createdAt, moment, primaryId, sortedText } from './columns'

/** A repair shop that uses the service. */
export const accounts = pgTable(
  'Account',
  {
    Id: primaryId(),
    Name: sortedText().notNull(),
    Email: text().notNull(),
    Phone: text(),
    IsActive: boolean().notNull().default(true),
    IsArchived: boolean().notNull().default(false),
    Language: text(),
    /** Notices of tasks for the developers, and by which channels. */
    NotifyDevTaskChanges: boolean().notNull().default(false),
    NotifyDevTaskChangesEmail: boolean().notNull().default(false),
    NotifyDevTaskChangesTelegram: boolean().notNull().default(false),
    /** The operator hears of each new work order. */
    NotifyNewOrders: boolean().notNull().default(false),
    /** The number of the newest work order. */
    LastOrderNumber: integer().notNull().default(0),
    CreatedAt: createdAt(),
  },
  (table) => [uniqueIndex('Account_Email').on(sql`lower(${table.Email})`)],
)

/** A sub-module granted to an account, which switches it on and off by itself. */
export const accountModules = pgTable(
  'AccountModule',
  {
    AccountId: uuid().notNull().references(() => accounts.Id),
    Module: smallint().$type<ModuleId>().notNull(),
    IsSwitchedOff: boolean().notNull().default(false),
  },
  (table) => [uniqueIndex().on(table.AccountId, table.Module)],
)

/** One changing request; see logActivity.ts. */
export const activityLogEntries = pgTable(
  'ActivityLogEntry',
  {
    Id: primaryId(),
    AccountId: uuid().references(() => accounts.Id),
    /** Outlives the user, and so do the texts beside it. */
    UserId: uuid(),
    UserName: text(),
    UserEmail: text(),
    UserRole: text().$type<UserRoleName>(),
    IsImpersonated: boolean().notNull(),
    Method: text().notNull(),
    Path: text().notNull(),
    Route: text(),
    StatusCode: smallint().notNull(),
    DurationMs: integer().notNull(),
    IpMasked: text(),
    UserAgent: text(),
    CreatedAt: createdAt(),
  },
  (table) => [
    index().on(table.CreatedAt),
    index().on(table.AccountId, table.CreatedAt),
    index().on(table.Method),
    index().on(table.UserRole),
    index().on(table.StatusCode),
  ],
)

/** Somebody on the public site asks for a demonstration. */
export const demoRequests = pgTable(
  'DemoRequest',
  {
    Id: primaryId(),
    Number: integer().notNull().generatedAlwaysAsIdentity(),
    Service: text(),
    City: text(),
    Name: text(),
    Phone: text(),
    Task: text(),
    Bays: text(),
    GeoLine: text(),
    IpMasked: text(),
    ProcessedAt: moment(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.CreatedAt)],
)

/** The published build of a client application, one for each platform. */
export const clientVersions = pgTable('ClientVersion', {
  Platform: text().primaryKey(),
  Version: text().notNull(),
  DownloadUrl: text().notNull(),
})
