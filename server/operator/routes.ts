import { SUPPORT_MAX_ATTACHMENT_BYTES, SUPPORT_MAX_ATTACHMENTS } from '../../records/support'
import { account, administrator, anybody, operator, user } from '../core/access'
import { del, get, post, put, underAccount } from '../core/requests'
import { addDevTaskComment, listDevTaskComments, sendCommentImage } from '../devTasks/devTaskComments'
import { addDevTask, changeDevTaskNotes, changeDevTaskStatus, listDevTasks, listOwnDevTasks, sendDevTaskAttachment, showDevTask } from '../devTasks/devTasks'
import { addMessage, changeMessage, listMessages, showAttachment } from '../support/messages'
import { countUnread, listThreads, markThreadRead, showMyThread, showThread } from '../support/threads'
import {
  addAccount,
  archiveAccount,
  changeAccount,
  changeOperatorNotices,
  listAccounts,
  showAccount,
  showOperatorNotices,
  unarchiveAccount,
} from './accounts'
import { listActivity } from './activityLog'
import { publishClientVersion, showClientVersion } from './clientVersions'
import { listActiveUsers, showDashboard } from './dashboard'
import { addDemoRequest, deleteDemoRequest, listDemoRequests, processDemoRequest, prospect } from './demoRequests'
import { grantModules, listModules, listModuleSettings, switchModule } from './modules'

const MEGABYTE = 1024 * 1024

export const operatorRoutes = [
  get('accounts', operator, listAccounts),
  // Hashes a password.
  post('accounts', operator, addAccount, { ownTransactions: true }),
  get('accounts/:accountId', operator, showAccount),
  put('accounts/:accountId', operator, changeAccount),
  ...underAccount([
    post('archive', operator, archiveAccount),
    post('unarchive', operator, unarchiveAccount),
    get('modules', account, listModules),
    put('modules', operator, grantModules),
    get('module-settings', administrator, listModuleSettings),
    put('module-settings/:module', administrator, switchModule),
    get('superadmin-notifications', operator, showOperatorNotices),
    put('superadmin-notifications', operator, changeOperatorNotices),
  ]),
  get('superadmin/accounts/:accountId/dashboard', operator, showDashboard),
  get('superadmin/accounts/:accountId/dashboard/active-users', operator, listActiveUsers),
  get('activity-log', operator, listActivity),

  post('leads/demo-request', prospect, addDemoRequest, { jsonBytes: 64 * 1024 }),
  get('leads/demo-requests', operator, listDemoRequests),
  post('leads/demo-requests/:requestId/processed', operator, processDemoRequest),
  del('leads/demo-requests/:requestId', operator, deleteDemoRequest),

  get('clients/version', anybody, showClientVersion),
  put('clients/version', operator, publishClientVersion),

  get('dev-tasks', operator, listDevTasks),
  post('dev-tasks', user, addDevTask, { formFileBytes: 10 * MEGABYTE }),
  get('dev-tasks/my', user, listOwnDevTasks),
  get('dev-tasks/:taskId', operator, showDevTask),
  put('dev-tasks/:taskId/status', operator, changeDevTaskStatus),
  put('dev-tasks/:taskId/notes', operator, changeDevTaskNotes),
  // These admit the author too, and none of his colleagues.
  get('dev-tasks/:taskId/attachment', user, sendDevTaskAttachment),
  get('dev-tasks/:taskId/comments', user, listDevTaskComments),
  post('dev-tasks/:taskId/comments', user, addDevTaskComment, { formFileBytes: 10 * MEGABYTE }),
  get('dev-tasks/comments/:commentId/image', user, sendCommentImage),

  // Made on the first call.
  get('support/my-thread', user, showMyThread, { ownTransactions: true }),
  get('support/threads', operator, listThreads),
  get('support/threads/:threadId', user, showThread),
  get('support/threads/:threadId/messages', user, listMessages),
  post('support/threads/:threadId/messages', user, addMessage, { formFileBytes: SUPPORT_MAX_ATTACHMENT_BYTES, formFiles: SUPPORT_MAX_ATTACHMENTS }),
  post('support/threads/:threadId/read', user, markThreadRead, { unlogged: true }),
  put('support/messages/:messageId', operator, changeMessage),
  get('support/attachments/:attachmentId', user, showAttachment),
  get('support/unread-count', user, countUnread),
]
