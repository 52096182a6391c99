import Type, { type Static } from 'typebox'
import { email, emailAddress, flag, name, password, required } from './fields'
import { languageRegistry } from './languages'

/** A messenger bot: an account's own or the service's. Its token never leaves the server. */
export interface TelegramSettings {
  HasBotToken: boolean
  /** Without the "@". */
  BotUsername: string | null
  /** Null until somebody has written to the bot. */
  ChatId: string | null
}
export const botToken = Type.Object({ BotToken: required(name, 'Bot token не может быть пустым') })

export const devTaskNotices = Type.Object({
  NotifyDevTaskChanges: flag,
  NotifyDevTaskChangesEmail: flag,
  NotifyDevTaskChangesTelegram: flag,
})
/** Whether and by which channels an account hears of its tasks for the developers. */
export interface DevTaskNotificationSettings extends Static<typeof devTaskNotices> {
  /** Letters can be sent. */
  IsSmtpConfigured: boolean
  /** The account's bot has a chat. */
  IsTelegramConfigured: boolean
}

/** A user's own choice: a letter when support has answered. */
export const supportNotices = Type.Object({ NotifySupportMessages: flag })
export type SupportNotificationSettings = Static<typeof supportNotices>

export const DEFAULT_SMTP_PORT = 465
export const HIGHEST_PORT = 65_535
const mailServer = Type.Object({
  Host: name,
  Port: Type.Integer({ minimum: 0, maximum: HIGHEST_PORT }),
  UseSsl: flag,
  Username: name,
  FromEmail: email,
  FromName: name,
})
/** An empty password leaves the stored one. */
export const smtpBody = Type.Object({ ...mailServer.properties, Password: password })
export type SmtpBody = Static<typeof smtpBody>
/** The mail server through which all letters of the service go. */
export interface SmtpSettings extends Static<typeof mailServer> {
  HasPassword: boolean
}
export const testLetterBody = Type.Object({ Email: emailAddress })

const languageCodes = languageRegistry.languages.map(({ code }) => code)
/** The interface language of an account, for everybody who works there. */
export const accountLanguage = Type.Object({ Language: required(Type.String({ pattern: `^(${languageCodes.join('|')})$` }), 'Неподдерживаемый язык') })
export type AccountLanguageSetting = Static<typeof accountLanguage>

/** What the audit log tells of super-administrators. */
export const auditActions = ['superadmin.login', 'superadmin.request', 'impersonation.start', 'impersonation.request', 'totp.enable', 'totp.disable'] as const
export type AuditAction = (typeof auditActions)[number]

export interface AuditLogEntry {
  Id: string
  CreatedAt: string
  ActorEmail: string | null
  Action: string
  /** The user as whom he worked, and that user's account. */
  TargetUserEmail: string | null
  TargetAccountName: string | null
  Details: string | null
  IpAddress: string | null
}
