import type { SupportMessage } from '../../records/support'
import type { Queries } from '../core/database'
import { isOneOf } from '../core/lists'
import { supportAttachments, type supportMessages } from '../tables/support'

type MessageRow = typeof supportMessages.$inferSelect
type AttachmentRow = typeof supportAttachments.$inferSelect

/** The messages as both sides get them. */
export async function withAttachments(tx: Queries, rows: MessageRow[]): Promise<SupportMessage[]> {
  const attachments = await tx
    .select()
    .from(supportAttachments)
    .where(isOneOf(supportAttachments.MessageId, rows.map((row) => row.Id)))
    .orderBy(supportAttachments.Id)
  return rows.map((row) => toMessage(row, attachments.filter((attachment) => attachment.MessageId === row.Id)))
}

const toMessage = (row: MessageRow, attachments: AttachmentRow[]): SupportMessage => ({
  Id: row.Id,
  ThreadId: row.ThreadId,
  Body: row.Body,
  AuthorName: row.AuthorName,
  AuthorIsAdmin: row.AuthorIsAdmin,
  CreatedAt: row.CreatedAt,
  EditedAt: row.EditedAt,
  ReadByRecipientAt: row.ReadByRecipientAt,
  Attachments: attachments.map(({ Id, FileName, SizeBytes, IsImage }) => ({ Id, FileName, SizeBytes, IsImage })),
})
