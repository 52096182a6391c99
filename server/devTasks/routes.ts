import type { DevTask, DevTaskComment, DevTaskListItem } from '../../records/devTasks'
import { operator, user } from '../core/access'
import { limitedUser, writer } from '../core/attempts'
import { type FileReply, get, post, put } from '../core/requests'
import { addDevTaskComment, listDevTaskComments, sendCommentImage } from './devTaskComments'
import { addDevTask, changeDevTaskNotes, changeDevTaskStatus, listDevTasks, listOwnDevTasks, sendDevTaskAttachment, showDevTask } from './devTasks'

const ATTACHMENT_BYTES = 10 * 1024 * 1024

export const devTasksRoutes = [
  get<DevTaskListItem[]>('dev-tasks', operator, listDevTasks),
  post<DevTask>('dev-tasks', limitedUser({ kind: 'task', attempts: 30, minutes: 60 }), addDevTask, { formFileBytes: ATTACHMENT_BYTES }),
  get<DevTask[]>('dev-tasks/my', user, listOwnDevTasks),
  get<DevTask>('dev-tasks/:taskId', operator, showDevTask),
  put<DevTask>('dev-tasks/:taskId/status', operator, changeDevTaskStatus),
  put<DevTask>('dev-tasks/:taskId/notes', operator, changeDevTaskNotes),
  // These are for the author and the operator: see findDevTask.
  get<FileReply>('dev-tasks/:taskId/attachment', user, sendDevTaskAttachment, { sendsFile: true }),
  get<DevTaskComment[]>('dev-tasks/:taskId/comments', user, listDevTaskComments),
  post<DevTaskComment>('dev-tasks/:taskId/comments', writer, addDevTaskComment, { formFileBytes: ATTACHMENT_BYTES }),
  get<FileReply>('dev-tasks/comments/:commentId/image', user, sendCommentImage, { sendsFile: true }),
]
