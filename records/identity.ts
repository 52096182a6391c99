import Type, { type Static } from 'typebox'
import { email, emailAddress, flag, name, optional, password, required, text } from './fields'
import type { AccessRight } from './modules'

export const UserRole = { SuperAdmin: 0, AccountAdmin: 1, Employee: 2 } as const
/** The role as profiles and lists carry it; the user forms send the number. */
export type UserRoleName = keyof typeof UserRole

/** The signed-in user: the reply of sign-in, refresh and sign-in as a user. */
export interface UserProfile {
  UserId: string
  /** Null for a super-administrator. */
  AccountId: string | null
  AccountName: string | null
  AccountLanguage: string | null
  Role: UserRoleName
  AccessRights: AccessRight[]
  FirstName: string
  LastName: string
  Email: string
  AccessToken: string
  /** Always null: the refresh token travels in a cookie. */
  RefreshToken: null
}

export const loginRequest = Type.Object({
  Email: email,
  Password: password,
  RememberMe: optional(flag),
  CaptchaToken: optional(text),
  TotpCode: optional(text),
})
export type LoginRequest = Static<typeof loginRequest>

export const SHORTEST_PASSWORD = 6

/** What tells people from machines. */
const humanProof = {
  CaptchaToken: optional(text),
  /** A trap: people don't see this field, machines fill it in. */
  Website: optional(text),
}
export const registrationProof = Type.Object(humanProof)
export const registrationRequest = Type.Object({
  Email: emailAddress,
  AccountName: required(name, 'Укажите название автосервиса'),
  FirstName: required(name, 'Укажите ваше имя'),
  LastName: required(name, 'Укажите ваше имя'),
  Phone: optional(name),
  Password: password,
  ...humanProof,
})
export type RegistrationRequest = Static<typeof registrationRequest>

/** An older client keeps the token itself and sends it here. */
export const refreshRequest = Type.Object({ RefreshToken: optional(text) })

export const letterRequest = Type.Object({ Email: emailAddress })
export const linkRequest = Type.Object({ Token: text })
export const passwordReset = Type.Object({ Token: text, NewPassword: password })
export const passwordChange = Type.Object({ CurrentPassword: password, NewPassword: password })
export const totpCode = Type.Object({ Code: text })

export interface ResetTokenCheck {
  Valid: boolean
  Email: string
  Message: string
}

export interface UserSession {
  Id: string
  UserAgent: string | null
  IpAddress: string | null
  LastUsedAt: string
  CreatedAt: string
  IsCurrent: boolean
}

export interface TotpStatus {
  Enabled: boolean
  EnabledAt: string | null
}

export interface TotpSetup {
  Secret: string
  Uri: string
}

export interface CaptchaConfig {
  /** Null while no captcha is set up. */
  SiteKey: string | null
}

export const usageEventTypes = ['page_view', 'click', 'form_open', 'editor_open'] as const
export type UsageEventType = (typeof usageEventTypes)[number]

/** The dotted name of a screen or a button, such as "orders.print.work-order"; an event drops any other `Component`. */
export const telemetryIdPattern = /^[a-z0-9][a-z0-9._-]{0,99}$/

export interface UsageEvent {
  EventType: UsageEventType
  /** Ids replaced by {id}. */
  Path: string
  Component?: string
  Label?: string
  OccurredAt: string
}

/** Read leniently: one unfit event must not cost the others. */
export const usageEventBatch = Type.Object({
  Events: Type.Array(Type.Object({ EventType: text, Path: text, Component: optional(text), Label: optional(text), OccurredAt: text })),
})

export const pushDevice = Type.Object({ Token: required(name, 'Token обязателен'), Platform: name })

export const clientPlatforms = ['windows', 'macos', 'android', 'ios'] as const
export type ClientPlatform = (typeof clientPlatforms)[number]
