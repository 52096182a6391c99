import { useEffect, useSyncExternalStore } from 'react'
import { useLoaded } from '../core/useLoaded'
import { translate } from '../i18n/translate'

const changedEvent = 'booking-requests:changed'

/** Makes the counter load again. */
export function notifyBookingRequestsChanged() {
  window.dispatchEvent(new Event(changedEvent))
}

/**
 * How many booking requests of the account nobody has looked at yet; 0 without an account.
 * Nothing is asked while the page is hidden, and the last known number stays when the request fails.
 */
export function useNewBookingCount(accountId: string | null | undefined): number {
  const isVisible = useSyncExternalStore(subscribeVisibility, () => !document.hidden)
  const path = accountId && isVisible ? `api/accounts/${accountId}/booking-requests/new-count` : null
  const { data, reload } = useLoaded<number>(path, translate('Ошибка сервера'))

  useEffect(() => {
    const timer = setInterval(reload, 60_000)
    window.addEventListener(changedEvent, reload)
    return () => {
      clearInterval(timer)
      window.removeEventListener(changedEvent, reload)
    }
  }, [reload])

  return accountId ? (data ?? 0) : 0
}

function subscribeVisibility(listener: () => void) {
  document.addEventListener('visibilitychange', listener)
  return () => document.removeEventListener('visibilitychange', listener)
}
