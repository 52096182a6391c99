/*
 * Renders nothing; an effect sends a `page_view` event with the pathname when that changes or when
 * the user becomes signed in.
 */
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useAuth } from './AuthProvider'
import { trackEvent } from './telemetry'

/** Reports every screen that a signed-in user opens. */
export function PageViewTelemetry() {
  const { pathname } = useLocation()
  const { isAuthenticated } = useAuth()

  useEffect(() => {
    if (isAuthenticated) trackEvent('page_view', pathname)
  }, [pathname, isAuthenticated])

  return null
}
