import Type, { type Static } from 'typebox'
import { emailAddress, flag, name, oneOf, optional, password, required, text, wholeNumber } from './fields'
import type { UserRoleName } from './identity'
import type { ModuleId } from './modules'

export interface AccountListItem {
  Id: string
  Name: string
  Email: string
  Phone: string | null
  IsActive: boolean
  IsArchived: boolean
  CreatedAt: string
  LastActivityAt: string | null
  UserCount: number
  /** Deleted orders left out. */
  OrderCount: number
  Modules: ModuleId[]
  AdminUserId: string | null
  IsAdminEmailConfirmed: boolean | null
}

export interface Account extends AccountListItem {
  /** Granted, but switched off by the account itself. */
  DisabledModules: ModuleId[]
}

const accountName = required(name, 'Укажите название автосервиса')

export const newAccountRequest = Type.Object({
  Name: accountName,
  Email: emailAddress,
  Phone: optional(name),
  AdminEmail: emailAddress,
  AdminFirstName: required(name),
  AdminLastName: required(name),
  AdminPassword: password,
})
export type NewAccountRequest = Static<typeof newAccountRequest>

export const accountUpdate = Type.Object({
  Name: accountName,
  Email: emailAddress,
  Phone: optional(name),
  IsActive: flag,
  /** False changes nothing: screens also send it for "unknown". */
  IsAdminEmailConfirmed: flag,
})
export type AccountUpdate = Static<typeof accountUpdate>

/** The whole set of sub-modules granted to an account. */
export const modulesGrant = Type.Object({ Modules: Type.Array(wholeNumber) })
export type ModulesGrant = Static<typeof modulesGrant>

export const moduleSwitch = Type.Object({
  Enabled: flag,
  /** Whatever needs the sub-module goes off with it. */
  Cascade: flag,
})
export type ModuleSwitch = Static<typeof moduleSwitch>

export const DevTaskStatus = { New: 0, InProgress: 1, Refused: 2, Done: 3 } as const
export type DevTaskStatus = (typeof DevTaskStatus)[keyof typeof DevTaskStatus]
export const devTaskStatusLabels: Record<DevTaskStatus, string> = { 0: 'Новая', 1: 'В процессе', 2: 'Отказ', 3: 'Выполнено' }

/** An improvement request of a user. */
export interface DevTask {
  Id: string
  Title: string
  Description: string
  Status: DevTaskStatus
  RejectionComment: string | null
  /** The operator's own notes; null in every reply to anybody else. */
  AdminNotes: string | null
  UserEmail: string
  AccountName: string | null
  CreatedAt: string
  CompletedAt: string | null
  HasAttachment: boolean
  AttachmentName: string | null
}

/** The fields of the form beside its file. */
export const newDevTask = Type.Object({ Title: required(text, 'Заголовок обязателен'), Description: text })
export const DEV_TASK_TITLE_LENGTH = 300
export const DEV_TASK_DESCRIPTION_LENGTH = 10_000

export const devTaskStatusChange = Type.Object({
  Status: oneOf(DevTaskStatus),
  /** Counts for a refusal alone. */
  RejectionComment: optional(text),
})
export type DevTaskStatusChange = Static<typeof devTaskStatusChange>

/** The notes stay exactly as typed. */
export const devTaskNotes = Type.Object({ AdminNotes: optional(Type.String({ maxLength: 20_000, raw: true })) })
export type DevTaskNotes = Static<typeof devTaskNotes>

/** What the author of an improvement request and the operator write to each other. */
export interface DevTaskComment {
  Id: string
  /** HTML when it holds a "<", else plain text. */
  Text: string
  UserDisplayName: string
  UserEmail: string
  CreatedAt: string
  HasImage: boolean
  ImageName: string | null
}

/** The field of the form beside its picture. */
export const newDevTaskComment = Type.Object({ text: Type.String({ raw: true }) })
export const DEV_TASK_COMMENT_LENGTH = 20_000

export const clientVersion = Type.Object({ Version: required(name, 'Version обязателен'), DownloadUrl: required(text, 'DownloadUrl обязателен') })
export type ClientVersion = Static<typeof clientVersion>

/** A user's chat with support, as the operator's inbox lists it. */
export interface SupportThread {
  Id: string
  UserName: string
  UserEmail: string
  UserRole: UserRoleName
  AccountName: string | null
  /** Messages of the user that the support side hasn't read. */
  UnreadCount: number
  LastMessagePreview: string | null
  LastMessageFromAdmin: boolean
  /** Null only before the first message. */
  LastMessageAt: string | null
}

export interface SupportAttachment {
  Id: string
  FileName: string
  SizeBytes: number
  IsImage: boolean
}

export interface SupportMessage {
  Id: string
  ThreadId: string
  Body: string
  AuthorName: string
  AuthorIsAdmin: boolean
  CreatedAt: string
  EditedAt: string | null
  ReadByRecipientAt: string | null
  Attachments: SupportAttachment[]
}

/** The text beside a message's files. */
export const newSupportMessage = Type.Object({ Body: text })
export const supportCorrection = Type.Object({ Body: required(text, 'Сообщение не может быть пустым') })
export const SUPPORT_MESSAGE_LENGTH = 10_000
export const SUPPORT_MAX_ATTACHMENTS = 10
/** Of each file. */
export const SUPPORT_MAX_ATTACHMENT_BYTES = 20 * 1024 * 1024

/** What improvement requests and support messages may carry. */
export const attachmentExtensions = [
  'png', 'jpg', 'jpeg', 'gif', 'webp', 'heic', 'heif', 'pdf', 'doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx',
  'odt', 'ods', 'odp', 'zip', 'rar', '7z', 'mp4', 'mov', 'm4v', 'webm', 'txt', 'log', 'csv', 'json',
]
/** The same, as a file chooser takes it. */
export const attachmentAccept = attachmentExtensions.map((extension) => `.${extension}`).join(',')
export const imageAccept = 'image/png,image/jpeg,image/gif,image/webp,image/heic,image/heif'
