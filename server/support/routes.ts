import { SUPPORT_MAX_ATTACHMENT_BYTES, SUPPORT_MAX_ATTACHMENTS } from '../../records/support'
import { operator, user } from '../core/access'
import { get, post, put } from '../core/requests'
import { addMessage, changeMessage, listMessages, showAttachment } from './messages'
import { countUnread, listThreads, markThreadRead, showMyThread, showThread } from './threads'

export const supportRoutes = [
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
