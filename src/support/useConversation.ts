import { useEffect } from 'react'
import type { SupportMessage } from '../../records/support'
import { getSupportMessages, markSupportThreadRead } from '../core/api'
import { useAuth } from '../core/AuthProvider'
import { useLoaded } from '../core/useLoaded'
import { translate } from '../i18n/translate'
import { useSignalR, useSupportEvents } from '../shell/hub/SignalRProvider'
import { useSupportUnread } from '../shell/hub/SupportUnreadProvider'

const SUPPORT_POLL_INTERVAL_MS = 30_000

/** For an operator, all that support has written is his own. */
export const isOwnMessage = ({ AuthorIsAdmin }: SupportMessage, isSuperAdmin: boolean) => AuthorIsAdmin === isSuperAdmin

/** The latest messages of a chat as they come, are read and corrected. Whoever has them in view has read them. */
export function useConversation(threadId: string) {
  const { isSuperAdmin } = useAuth()
  const { connected } = useSignalR()
  const { refresh: refreshUnread } = useSupportUnread()
  const { data: messages, loading, error, reload, setData } = useLoaded(
    getSupportMessages.path(threadId),
    translate('Не удалось загрузить переписку'),
    // Once the hub is connected, messages are loaded again: some may have come before.
    { version: connected ? 'live' : '' },
  )

  /** The hub may tell of a message before its sender gets the reply. */
  function add(message: SupportMessage) {
    setData((known) => (known.some(({ Id }) => Id === message.Id) ? known : [...known, message].toSorted(byTime)))
  }

  function reloadOwn(changedThreadId: string) {
    if (changedThreadId === threadId) reload()
  }

  useSupportEvents({
    onMessageAdded(message) {
      if (message.ThreadId === threadId) add(message)
    },
    onThreadRead: reloadOwn,
    onMessageEdited: reloadOwn,
  })

  useEffect(() => {
    const reloadInView = () => {
      if (!document.hidden) reload()
    }
    const timer = connected ? undefined : setInterval(reloadInView, SUPPORT_POLL_INTERVAL_MS)
    document.addEventListener('visibilitychange', reloadInView)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', reloadInView)
    }
  }, [connected, reload])

  useEffect(() => {
    const hasUnread = messages?.some((message) => !isOwnMessage(message, isSuperAdmin) && !message.ReadByRecipientAt)
    if (hasUnread && !document.hidden) void markSupportThreadRead(threadId).then(refreshUnread)
  }, [messages, isSuperAdmin, threadId, refreshUnread])

  return {
    messages,
    loading,
    error,
    reload,
    add,
    replace: (corrected: SupportMessage) => setData((known) => known.map((message) => (message.Id === corrected.Id ? corrected : message))),
  }
}

const byTime = (a: SupportMessage, b: SupportMessage) => a.CreatedAt.localeCompare(b.CreatedAt) || a.Id.localeCompare(b.Id)
