import { boolean, index, integer, pgTable, text, unique, uuid } from 'drizzle-orm/pg-core'
import { createdAt, primaryId } from './columns'
import { accounts } from './operator'

/** A messenger bot and the chat that it writes to: one for each account, and the service's own without one. */
export const telegramSettings = pgTable(
  'TelegramSettings',
  {
    Id: primaryId(),
    AccountId: uuid().references(() => accounts.Id),
    /** Encrypted. */
    BotToken: text().notNull(),
    BotUsername: text(),
    ChatId: text(),
  },
  (table) => [unique('TelegramSettings_Account').on(table.AccountId).nullsNotDistinct()],
)

/** The service's own mail server: one row at most. */
export const smtpSettings = pgTable('SmtpSettings', {
  Id: integer().primaryKey().default(1),
  Host: text().notNull(),
  Port: integer().notNull(),
  UseSsl: boolean().notNull(),
  Username: text().notNull(),
  /** Encrypted. */
  Password: text(),
  FromEmail: text().notNull(),
  FromName: text().notNull(),
})

/** What super-administrators did; see logOperatorsAction.ts. */
export const auditLogEntries = pgTable(
  'AuditLogEntry',
  {
    Id: primaryId(),
    ActorEmail: text(),
    Action: text().notNull(),
    TargetUserEmail: text(),
    TargetAccountName: text(),
    Details: text(),
    IpAddress: text(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.CreatedAt), index().on(table.Action)],
)
