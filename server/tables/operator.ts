import { isNull, sql } from 'drizzle-orm'
import { boolean, index, integer, pgTable, smallint, text, uniqueIndex, uuid } from 'drizzle-orm/pg-core'
import type { DevTaskStatus } from '../../records/devTasks'
import type { UserRoleName } from '../../records/identity'
import type { ModuleId } from '../../records/modules'
import { createdAt, moment, primaryId, sortedText } from './columns'
import { users } from './admin'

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

/** One changing request; see activityLog.ts. */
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

/** A user's task for the developers: what he would like to see improved. */
export const devTasks = pgTable(
  'DevTask',
  {
    Id: primaryId(),
    AccountId: uuid().references(() => accounts.Id),
    /** Outlives the user. */
    UserId: uuid().notNull(),
    UserEmail: text().notNull(),
    Title: text().notNull(),
    Description: text().notNull(),
    Status: smallint().$type<DevTaskStatus>().notNull().default(0),
    RejectionComment: text(),
    AdminNotes: text(),
    AttachmentName: text(),
    /** Name of the stored file. */
    AttachmentFile: text(),
    CompletedAt: moment(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.CreatedAt), index().on(table.UserId)],
)

export const devTaskComments = pgTable(
  'DevTaskComment',
  {
    Id: primaryId(),
    DevTaskId: uuid().notNull().references(() => devTasks.Id),
    /** Outlives the user, and so do the texts beside it. */
    UserId: uuid().notNull(),
    UserDisplayName: text().notNull(),
    UserEmail: text().notNull(),
    /** HTML when it holds a "<", else plain text. */
    Text: text().notNull(),
    ImageName: text(),
    /** Name of the stored file. */
    ImageFile: text(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.DevTaskId)],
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

/** A user's chat with support. */
export const supportThreads = pgTable('SupportThread', {
  Id: primaryId(),
  UserId: uuid().notNull().unique().references(() => users.Id, { onDelete: 'cascade' }),
})
export const supportMessages = pgTable(
  'SupportMessage',
  {
    Id: primaryId(),
    ThreadId: uuid().notNull().references(() => supportThreads.Id, { onDelete: 'cascade' }),
    /** Outlives the user, and so does the name. */
    AuthorId: uuid().notNull(),
    AuthorName: text().notNull(),
    AuthorIsAdmin: boolean().notNull(),
    Body: text().notNull(),
    CreatedAt: createdAt(),
    EditedAt: moment(),
    ReadByRecipientAt: moment(),
  },
  (table) => [
    index().on(table.ThreadId, table.CreatedAt, table.Id),
    index('SupportMessage_Unread').on(table.ThreadId, table.AuthorIsAdmin).where(isNull(table.ReadByRecipientAt)),
  ],
)
export const supportAttachments = pgTable(
  'SupportAttachment',
  {
    Id: primaryId(),
    MessageId: uuid().notNull().references(() => supportMessages.Id, { onDelete: 'cascade' }),
    FileName: text().notNull(),
    StoredName: text().notNull(),
    SizeBytes: integer().notNull(),
    IsImage: boolean().notNull(),
  },
  (table) => [index().on(table.MessageId)],
)

/** The published build of a client application, one for each platform. */
export const clientVersions = pgTable('ClientVersion', {
  Platform: text().primaryKey(),
  Version: text().notNull(),
  DownloadUrl: text().notNull(),
})
