import { desc, eq, sql } from 'drizzle-orm'
import { attachmentExtensions } from '../../records/attachments'
import { newSupportMessage, SUPPORT_MESSAGE_LENGTH, supportCorrection } from '../../records/support'
import { displayName } from '../core/caller'
import { readPage } from '../core/lists'
import { readBody } from '../core/readBody'
import { Refusal, refuseTooLong } from '../core/Refusal'
import { List, type ReceivedFile, type UserRequest } from '../core/requests'
import { hasAcceptedExtension } from '../files/hasAcceptedExtension'
import { imageType } from '../files/imageType'
import { sendFile } from '../files/sendFile'
import { isId } from '../tables/ids'
import { supportAttachments, supportMessages, supportThreads } from '../tables/support'
import { notifyOfAnswer } from './answerNotice'
import { tellMessageAdded, tellMessageEdited } from './events'
import { findThread, isSupport, refuseStranger } from './threads'
import { withAttachments } from './withAttachments'

/** Pages count from the newest message back; each is read from its oldest on. */
export async function listMessages(request: UserRequest) {
  const { tx, query } = request
  const { Id } = await findThread(request)
  const isOfThread = eq(supportMessages.ThreadId, Id)
  const { skip, take } = readPage(query)
  const rows = await tx
    .select()
    .from(supportMessages)
    .where(isOfThread)
    .orderBy(desc(supportMessages.CreatedAt), desc(supportMessages.Id))
    .limit(take)
    .offset(skip)
  return new List(await withAttachments(tx, rows.toReversed()), await tx.$count(supportMessages, isOfThread))
}

export async function addMessage(request: UserRequest) {
  const { tx, caller, files } = request
  const thread = await findThread(request, { lock: true })
  const { Body } = readBody(newSupportMessage, request.body)
  if (!Body && !files.length) throw new Refusal(400, 'Сообщение должно содержать текст или хотя бы одно вложение')
  refuseTooLong(Body, SUPPORT_MESSAGE_LENGTH)
  const refusals = files.flatMap(refusalOf)
  if (refusals.length) throw new Refusal(400, refusals)

  if (isSupport(caller)) await notifyOfAnswer(request, thread)
  const [message] = await tx
    .insert(supportMessages)
    .values({ ThreadId: thread.Id, AuthorId: caller.userId, AuthorName: displayName(caller), AuthorIsAdmin: isSupport(caller), Body })
    .returning()
  if (files.length) {
    const attachments = files.map(({ name, storedName, bytes, head }) => ({ FileName: name, StoredName: storedName, SizeBytes: bytes, IsImage: imageType(head) !== undefined }))
    await tx.insert(supportAttachments).values(attachments.map((attachment) => ({ MessageId: message!.Id, ...attachment })))
  }
  await tellMessageAdded(tx, message!.Id)
  const [added] = await withAttachments(tx, [message!])
  return added!
}

function refusalOf({ name, isTooLarge }: ReceivedFile) {
  if (!hasAcceptedExtension(name)) return [`Файл «${name}»: такой формат не принимаем. Можно: ${attachmentExtensions.join(', ')}`]
  return isTooLarge ? [`Файл «${name}» превышает 20 МБ`] : []
}

/** Operators correct what support has written, whichever of them it was. */
export async function changeMessage({ tx, params: { messageId }, body }: UserRequest) {
  const [message] = isId(messageId) ? await tx.select().from(supportMessages).where(eq(supportMessages.Id, messageId)) : []
  if (!message) throw new Refusal(404, 'Сообщение не найдено')
  if (!message.AuthorIsAdmin) throw new Refusal(403, 'Редактировать можно только свои сообщения')
  const { Body } = readBody(supportCorrection, body)
  refuseTooLong(Body, SUPPORT_MESSAGE_LENGTH)

  const changed = await tx.update(supportMessages).set({ Body, EditedAt: sql`now()` }).where(eq(supportMessages.Id, message.Id)).returning()
  await tellMessageEdited(tx, message.ThreadId, message.Id)
  const [corrected] = await withAttachments(tx, changed)
  return corrected!
}

export async function sendAttachment({ tx, caller, params: { attachmentId }, reply }: UserRequest) {
  const [file] = isId(attachmentId)
    ? await tx
        .select({ UserId: supportThreads.UserId, storedName: supportAttachments.StoredName, name: supportAttachments.FileName })
        .from(supportAttachments)
        .innerJoin(supportMessages, eq(supportMessages.Id, supportAttachments.MessageId))
        .innerJoin(supportThreads, eq(supportThreads.Id, supportMessages.ThreadId))
        .where(eq(supportAttachments.Id, attachmentId))
    : []
  if (!file) throw new Refusal(404, 'Вложение отсутствует')
  refuseStranger(caller, file)
  return () => sendFile(reply, file)
}
