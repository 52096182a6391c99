import { operator, user } from '../core/access'
import { get, post, put } from '../core/requests'
import { addDevTaskComment, listDevTaskComments, sendCommentImage } from './devTaskComments'
import { addDevTask, changeDevTaskNotes, changeDevTaskStatus, listDevTasks, listOwnDevTasks, sendDevTaskAttachment, showDevTask } from './devTasks'

const ATTACHMENT_BYTES = 10 * 1024 * 1024

export const devTasksRoutes = [
  get('dev-tasks', operator, listDevTasks),
  post('dev-tasks', user, addDevTask, { formFileBytes: ATTACHMENT_BYTES }),
  get('dev-tasks/my', user, listOwnDevTasks),
  get('dev-tasks/:taskId', operator, showDevTask),
  put('dev-tasks/:taskId/status', operator, changeDevTaskStatus),
  put('dev-tasks/:taskId/notes', operator, changeDevTaskNotes),
  // These admit the author too, and none of his colleagues.
  get('dev-tasks/:taskId/attachment', user, sendDevTaskAttachment),
  get('dev-tasks/:taskId/comments', user, listDevTaskComments),
  post('dev-tasks/:taskId/comments', user, addDevTaskComment, { formFileBytes: ATTACHMENT_BYTES }),
  get('dev-tasks/comments/:commentId/image', user, sendCommentImage),
]
