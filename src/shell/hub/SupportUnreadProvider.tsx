import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react'
import { getSupportUnreadCount } from '../../core/api'
import { useAuth } from '../../core/AuthProvider'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { useSupportEvents } from './SignalRProvider'

interface SupportUnread {
  unreadCount: number
  refresh: () => void
}

const SupportUnreadContext = createContext<SupportUnread>({ unreadCount: 0, refresh: () => {} })

export const useSupportUnread = () => useContext(SupportUnreadContext)

/** Keeps the number of support messages that the user hasn't read yet. */
export function SupportUnreadProvider({ children }: { children: ReactNode }) {
  const hasToken = Boolean(useAuth().user?.AccessToken)
  const { data, reload } = useLoaded(hasToken ? getSupportUnreadCount.path() : null, translate('Ошибка сервера'), { read: countUnread })

  useEffect(() => {
    const timer = setInterval(reload, 60_000)
    return () => clearInterval(timer)
  }, [reload])
  useSupportEvents({ onMessageAdded: reload, onThreadRead: reload, onReconnected: reload })

  const unread = useMemo(() => ({ unreadCount: data ?? 0, refresh: reload }), [data, reload])
  return <SupportUnreadContext value={unread}>{children}</SupportUnreadContext>
}

/** To whom the back end refuses the number, nothing is unread. Out of reach, the last number stays. */
const countUnread = async () => ({ ...(await getSupportUnreadCount()), Errors: null })
