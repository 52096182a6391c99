import Type from 'typebox'
import { required, text } from './fields'
import type { UserRoleName } from './identity'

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
