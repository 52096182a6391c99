import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useAuth } from '../core/AuthProvider'
import { updateSiteAnalytics } from './metrika'

/** Counts the guests of the public pages. */
export function SiteAnalytics() {
  const { pathname } = useLocation()
  const { isAuthenticated } = useAuth()

  useEffect(() => updateSiteAnalytics(pathname, isAuthenticated), [pathname, isAuthenticated])

  return null
}
