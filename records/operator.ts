import Type, { type Static } from 'typebox'
import { emailAddress, flag, name, optional, password, type Read, required, text } from './fields'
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

export const clientVersion = Type.Object({ Version: required(name, 'Version обязателен'), DownloadUrl: required(text, 'DownloadUrl обязателен') })
export type ClientVersion = Static<typeof clientVersion>
