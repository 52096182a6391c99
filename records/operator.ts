import Type, { type Static } from 'typebox'
import { emailAddress, flag, name, oneOf, optional, password, type Read, required, text, wholeNumber } from './fields'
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
  /** Left out, it stays as it is: an editor that was opened earlier must not open a closed shop again. */
  IsActive: optional(flag),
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

export const superadminNotificationSettings = Type.Object({
  /** The operator hears of each new work order of the shop. */
  NotifyNewOrders: flag,
})
export type SuperadminNotificationSettings = Static<typeof superadminNotificationSettings>

/** How much a shop uses the application. All days are those of UTC, in ascending order and without gaps. */
export interface AccountUsageDashboard {
  AccountName: string
  Kpi: {
    OrdersCreated: number
    OrdersClosed: number
    ClientsCreated: number
    BookingRequests: number
    ActiveUsers: number
    TotalEvents: number
    TotalMutations: number
  }
  OrdersPerDay: CountOfDay[]
  ActiveUsersPerDay: CountOfDay[]
  EventsPerDay: CountOfDay[]
  ActionsBreakdown: ActionsOfDay[]
  /** By path. */
  TopPages: CountOfKey[]
  /** By telemetry id. */
  TopActions: CountOfKey[]
  /** By method and route. */
  TopMutations: CountOfKey[]
}

export interface CountOfDay {
  Date: string
  Count: number
}

export interface ActionsOfDay {
  Date: string
  PageViews: number
  Clicks: number
  FormOpens: number
  EditorOpens: number
}

export interface CountOfKey {
  Key: string
  Count: number
}

export interface ActiveUserOfDay {
  UserId: string
  Name: string | null
  Email: string | null
  /** Changes that he has stored. */
  ActionCount: number
  /** Pages opened, buttons pressed. */
  EventCount: number
  LastSeenAt: string
}

/** One changing request to the back end. */
export interface ActivityLogEntry {
  Id: string
  CreatedAt: string
  AccountId: string | null
  AccountName: string | null
  UserName: string | null
  UserEmail: string | null
  UserRole: UserRoleName | null
  /** Sent by the operator, who worked as this user. */
  IsImpersonated: boolean
  Method: string
  Path: string
  /** The path with names in place of ids; null where nothing answers it. */
  Route: string | null
  StatusCode: number
  DurationMs: number
  IpMasked: string | null
  Geo: string | null
  UserAgent: string | null
}

/** What a visitor of the public site writes who wants to see the application. */
export const demoRequestBody = Type.Object({
  Service: optional(text),
  City: optional(text),
  Name: optional(text),
  Phone: optional(text),
  Task: optional(text),
  /** How many service bays he has: one of `demoRequestBays`. */
  Bays: optional(text),
})
export type DemoRequestBody = Static<typeof demoRequestBody>
export const demoRequestBays = ['1-3', '4-8', '9+']
export const DEMO_REQUEST_TASK_LENGTH = 5000
export const DEMO_REQUEST_FIELD_LENGTH = 200

export interface DemoRequest extends Read<typeof demoRequestBody> {
  Id: string
  Number: number
  CreatedAt: string
  /** Null while it is new. */
  ProcessedAt: string | null
  GeoLine: string | null
  IpMasked: string | null
}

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
export const devTaskNotes = Type.Object({ AdminNotes: optional(Type.String({ ...text, raw: true })) })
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
