import { desc, eq, getTableColumns } from 'drizzle-orm'
import { attachmentExtensions } from '../../records/attachments'
import { DEV_TASK_DESCRIPTION_LENGTH, DEV_TASK_TITLE_LENGTH, type DevTask, type DevTaskListItem, devTaskNotes, DevTaskStatus, devTaskStatusChange, devTaskStatusLabels, newDevTask } from '../../records/devTasks'
import type { Caller } from '../core/caller'
import type { Queries } from '../core/database'
import { readList } from '../core/lists'
import { readBody } from '../core/readBody'
import { Refusal, refuseTooLong } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { hasAcceptedExtension } from '../files/hasAcceptedExtension'
import { sendFile } from '../files/sendFile'
import { devTasks } from '../tables/devTasks'
import { isId } from '../tables/ids'
import { accounts } from '../tables/operator'
import { notifyOfDevTask } from './devTaskNotice'

/** The tasks of all shops. */
export async function listDevTasks({ tx }: UserRequest) {
  const { Description, AdminNotes, RejectionComment, ...task } = getTableColumns(devTasks)
  const found = tx.select({ task, accountName: accounts.Name }).from(devTasks).leftJoin(accounts, eq(accounts.Id, devTasks.AccountId))
  return (await readList(found.orderBy(desc(devTasks.CreatedAt), desc(devTasks.Id)))).map(toListItem)
}

export async function listOwnDevTasks({ tx, caller }: UserRequest) {
  const found = await readList(selectDevTasks(tx).where(eq(devTasks.UserId, caller.userId)).orderBy(desc(devTasks.CreatedAt), desc(devTasks.Id)))
  return found.map((row) => toDevTask(row, caller))
}

export async function showDevTask({ tx, caller, params }: UserRequest) {
  return toDevTask(await findDevTask(tx, caller, params.taskId), caller)
}

/** A task for the developers is what a user would like to see improved. Whoever is signed in may file one. */
export async function addDevTask(request: UserRequest) {
  const { tx, caller, body, files } = request
  const [attachment] = files
  const { Title, Description } = readBody(newDevTask, body)
  refuseTooLong(Title, DEV_TASK_TITLE_LENGTH)
  refuseTooLong(Description, DEV_TASK_DESCRIPTION_LENGTH)
  if (attachment && !hasAcceptedExtension(attachment.name)) {
    throw new Refusal(400, `Такой формат вложения не принимаем. Можно: ${attachmentExtensions.join(', ')}`)
  }
  if (attachment?.isTooLarge) throw new Refusal(400, 'Вложение больше 10 МБ')

  const [task] = await tx
    .insert(devTasks)
    .values({
      AccountId: caller.accountId,
      UserId: caller.userId,
      UserEmail: caller.email,
      Title,
      Description,
      AttachmentName: attachment?.name,
      AttachmentFile: attachment?.storedName,
    })
    .returning()
  await notifyOfDevTask(request, task!, (translate) => translate('Новая доработка'), { isByAuthor: true })
  return toDevTask({ task: task!, accountName: caller.accountName }, caller)
}

export async function changeDevTaskStatus(request: UserRequest) {
  const { tx, caller, params, body } = request
  const { task, accountName } = await findDevTask(tx, caller, params.taskId, { forChange: true })
  const { Status, RejectionComment } = readBody(devTaskStatusChange, body)
  const [changed] = await tx
    .update(devTasks)
    .set({
      Status,
      RejectionComment: Status === DevTaskStatus.Refused ? (RejectionComment ?? '') : null,
      CompletedAt: Status === DevTaskStatus.Done ? (task.CompletedAt ?? new Date().toISOString()) : null,
    })
    .where(eq(devTasks.Id, task.Id))
    .returning()
  if (Status !== task.Status) await notifyOfDevTask(request, task, (translate) => translate('Статус доработки «{status}»', { status: translate(devTaskStatusLabels[Status]) }))
  return toDevTask({ task: changed!, accountName }, caller)
}

export async function changeDevTaskNotes({ tx, caller, params, body }: UserRequest) {
  const { task, accountName } = await findDevTask(tx, caller, params.taskId, { forChange: true })
  const notes = readBody(devTaskNotes, body)
  const [changed] = await tx.update(devTasks).set(notes).where(eq(devTasks.Id, task.Id)).returning()
  return toDevTask({ task: changed!, accountName }, caller)
}

export async function sendDevTaskAttachment({ tx, caller, params, reply }: UserRequest) {
  const { AttachmentFile: storedName, AttachmentName: name } = (await findDevTask(tx, caller, params.taskId)).task
  if (storedName === null) throw new Refusal(404, 'Вложение отсутствует')
  return () => sendFile(reply, { storedName, name: name ?? '' })
}

/** The task that a path names. It is the business of its author and the operator, not of the author's colleagues. */
export async function findDevTask(tx: Queries, caller: Caller, taskId: string | undefined, { forChange = false } = {}) {
  const query = selectDevTasks(tx).where(eq(devTasks.Id, taskId ?? ''))
  const [found] = isId(taskId) ? await (forChange ? query.for('no key update', { of: devTasks }) : query) : []
  if (!found) throw new Refusal(404, `Доработка ${taskId} не найдена`)
  refuseOutsider(caller, found.task)
  return found
}

export function refuseOutsider(caller: Caller, task: { UserId: string }) {
  if (caller.role !== 'SuperAdmin' && caller.userId !== task.UserId) throw new Refusal(403, 'Нет доступа')
}

const selectDevTasks = (tx: Queries) =>
  tx.select({ task: devTasks, accountName: accounts.Name }).from(devTasks).leftJoin(accounts, eq(accounts.Id, devTasks.AccountId)).$dynamic()

type Row = typeof devTasks.$inferSelect

interface Found<Task> {
  task: Task
  accountName: string | null
}

const toDevTask = ({ task, accountName }: Found<Row>, reader: Caller): DevTask => ({
  ...toListItem({ task, accountName }),
  Description: task.Description,
  RejectionComment: task.RejectionComment,
  AdminNotes: reader.role === 'SuperAdmin' ? task.AdminNotes : null,
})

const toListItem = ({ task, accountName }: Found<Omit<Row, 'Description' | 'RejectionComment' | 'AdminNotes'>>): DevTaskListItem => ({
  Id: task.Id,
  Title: task.Title,
  Status: task.Status,
  UserEmail: task.UserEmail,
  AccountName: accountName,
  CreatedAt: task.CreatedAt,
  CompletedAt: task.CompletedAt,
  HasAttachment: task.AttachmentFile !== null,
  AttachmentName: task.AttachmentName,
})
