import { eq } from 'drizzle-orm'
import { DEV_TASK_COMMENT_LENGTH, type DevTaskComment, newDevTaskComment } from '../../records/devTasks'
import { type Caller, displayName } from '../core/caller'
import { readBody } from '../core/readBody'
import { Refusal, refuseTooLong } from '../core/Refusal'
import type { ReceivedFile, UserRequest } from '../core/requests'
import { imageType } from '../files/imageType'
import { sendFile } from '../files/sendFile'
import { devTaskComments, devTasks } from '../tables/devTasks'
import { isId } from '../tables/ids'
import { notifyOfDevTask } from './devTaskNotice'
import { findDevTask, refuseOutsider } from './devTasks'

export async function listDevTaskComments({ tx, caller, params }: UserRequest) {
  const { task } = await findDevTask(tx, caller, params.taskId)
  const comments = await tx.select().from(devTaskComments).where(eq(devTaskComments.DevTaskId, task.Id)).orderBy(devTaskComments.CreatedAt, devTaskComments.Id)
  return comments.map(toDevTaskComment)
}

export async function addDevTaskComment(request: UserRequest) {
  const { tx, caller, params, body, files } = request
  const { task } = await findDevTask(tx, caller, params.taskId)
  const text = readText(body, caller)
  const image = readImage(files)
  const [comment] = await tx
    .insert(devTaskComments)
    .values({
      DevTaskId: task.Id,
      UserId: caller.userId,
      UserDisplayName: displayName(caller),
      UserEmail: caller.email,
      Text: text,
      ImageName: image?.name,
      ImageFile: image?.storedName,
    })
    .returning()
  await notifyOfDevTask(request, task, (translate) => translate('Новый комментарий к доработке'), { isByAuthor: caller.userId === task.UserId })
  return toDevTaskComment(comment!)
}

export async function sendCommentImage({ tx, caller, params: { commentId }, reply }: UserRequest) {
  const [found] = isId(commentId)
    ? await tx.select().from(devTaskComments).innerJoin(devTasks, eq(devTasks.Id, devTaskComments.DevTaskId)).where(eq(devTaskComments.Id, commentId))
    : []
  if (!found) throw new Refusal(404, `Комментарий ${commentId} не найден`)
  refuseOutsider(caller, found.DevTask)
  const { ImageFile: storedName, ImageName: name } = found.DevTaskComment
  if (storedName === null) throw new Refusal(404, 'Изображение отсутствует')
  return () => sendFile(reply, { storedName, name: name ?? '' })
}

/** The operator writes HTML, everybody else plain text. */
function readText(body: unknown, caller: Caller) {
  const { text } = readBody(newDevTaskComment, body)
  const isHtml = caller.role === 'SuperAdmin'
  if (!(isHtml ? text.replace(/<[^<>]*>/g, '') : text).trim()) throw new Refusal(400, 'Текст комментария обязателен')
  refuseTooLong(text, DEV_TASK_COMMENT_LENGTH)
  return isHtml || !text.includes('<') ? text : `<p>${escapeHtml(text).replaceAll('\n', '<br>')}</p>`
}

/** Screens take every text with a "<" for HTML: what somebody has typed would vanish where it looks like a tag. */
const escapeHtml = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')

function readImage([file]: ReceivedFile[]) {
  if (file && !imageType(file.head)) throw new Refusal(400, 'К комментарию можно приложить только картинку PNG, JPEG, GIF, WebP или HEIC')
  if (file?.isTooLarge) throw new Refusal(400, 'Картинка больше 10 МБ')
  return file
}

const toDevTaskComment = (row: typeof devTaskComments.$inferSelect): DevTaskComment => ({
  Id: row.Id,
  Text: row.Text,
  UserDisplayName: row.UserDisplayName,
  UserEmail: row.UserEmail,
  CreatedAt: row.CreatedAt,
  HasImage: row.ImageFile !== null,
  ImageName: row.ImageName,
})
