import Type, { type Static } from 'typebox'
import { oneOf, optional, required, text } from './fields'

export const DevTaskStatus = { New: 0, InProgress: 1, Refused: 2, Done: 3 } as const
export type DevTaskStatus = (typeof DevTaskStatus)[keyof typeof DevTaskStatus]
export const devTaskStatusLabels: Record<DevTaskStatus, string> = { 0: 'Новая', 1: 'В процессе', 2: 'Отказ', 3: 'Выполнено' }

/** What a user wants to be improved or mended. */
export interface DevTask extends DevTaskListItem {
  Description: string
  RejectionComment: string | null
  /** The operator's own notes; null in every reply to anybody else. */
  AdminNotes: string | null
}

/** As the list of all shops' tasks shows it: without its texts, which would make that list too long. */
export interface DevTaskListItem {
  Id: string
  Title: string
  Status: DevTaskStatus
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

/** What the author of a task and the operator write to each other. */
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
