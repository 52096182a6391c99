import { SUPPORT_MAX_ATTACHMENT_BYTES, SUPPORT_MAX_ATTACHMENTS, type SupportMessage, type SupportThread } from '../../records/support'
import { operator, user } from '../core/access'
import { writer } from '../core/attempts'
import { type FileReply, get, post, put } from '../core/requests'
import { addMessage, changeMessage, listMessages, sendAttachment } from './messages'
import { countUnread, listThreads, markThreadRead, showMyThread, showThread } from './threads'

export const supportRoutes = [
  // The first request makes the chat: a transaction that only reads couldn't.
  get<SupportThread>('support/my-thread', user, showMyThread, { ownTransactions: true }),
  get<SupportThread[]>('support/threads', operator, listThreads),
  get<SupportThread>('support/threads/:threadId', user, showThread),
  get<SupportMessage[]>('support/threads/:threadId/messages', user, listMessages),
  post<SupportMessage>('support/threads/:threadId/messages', writer, addMessage, { formFileBytes: SUPPORT_MAX_ATTACHMENT_BYTES, formFiles: SUPPORT_MAX_ATTACHMENTS }),
  post('support/threads/:threadId/read', user, markThreadRead, { unlogged: true }),
  put<SupportMessage>('support/messages/:messageId', operator, changeMessage),
  get<FileReply>('support/attachments/:attachmentId', user, sendAttachment, { sendsFile: true }),
  get<number>('support/unread-count', user, countUnread),
]
