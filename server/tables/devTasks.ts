import { index, pgTable, smallint, text, uuid } from 'drizzle-orm/pg-core'
import type { DevTaskStatus } from '../../records/devTasks'
import { createdAt, moment, primaryId } from './columns'
import { accounts } from './operator'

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
