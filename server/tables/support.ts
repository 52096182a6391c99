import { isNull } from 'drizzle-orm'
import { boolean, index, integer, pgTable, text, uuid } from 'drizzle-orm/pg-core'
import { users } from './admin'
import { createdAt, moment, primaryId } from './columns'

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
