import { useEffect } from 'react'
import { accountPath } from '../../core/accountPath'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'

const changedEvent = 'booking-requests:changed'

/** Makes the counter load again. */
export function notifyBookingRequestsChanged() {
  window.dispatchEvent(new Event(changedEvent))
}

/** How many booking requests of the account nobody has looked at yet; 0 without an account. */
export function useNewBookingCount(accountId: string | null | undefined): number {
  const path = accountId ? `${accountPath(accountId)}/booking-requests/new-count` : null
  const { data, reload } = useLoaded<number>(path, translate('Ошибка сервера'))

  useEffect(() => {
    const refresh = () => {
      if (!document.hidden) reload()
    }
    const timer = setInterval(refresh, 60_000)
    window.addEventListener(changedEvent, refresh)
    document.addEventListener('visibilitychange', refresh)
    return () => {
      clearInterval(timer)
      window.removeEventListener(changedEvent, refresh)
      document.removeEventListener('visibilitychange', refresh)
    }
  }, [reload])

  return accountId ? (data ?? 0) : 0
}
