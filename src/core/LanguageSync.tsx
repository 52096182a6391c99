import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { DEFAULT_LANGUAGE, isDocsPath, setLanguage, sitePagePaths, splitLanguagePrefix, useLanguage, withoutTrailingSlashes } from '../i18n/languages'
import { detectLang, getStoredLanguage, isLanguageKept, isSupportedLanguage } from '../i18n/visitorLanguage'
import { useAuth } from './AuthProvider'
import { getPlatformInfo } from './platform'

/** Public pages take their language from the address, all other screens from the account or the visitor's choice. */
export function LanguageSync() {
  const { pathname, search } = useLocation()
  const { user, isAuthenticated, isSuperAdmin } = useAuth()
  const language = useLanguage()
  const accountLanguage = user?.AccountLanguage

  useEffect(() => {
    const { lang } = splitLanguagePrefix(pathname)
    const wanted = lang ?? languageWithoutPrefix(isLanguageKept(search) ? withoutTrailingSlashes(pathname) : pathname, { isAuthenticated, isSuperAdmin, accountLanguage })
    if (!wanted) return
    // Asking for the current language too calls off a switch that the former address began.
    const persist = lang !== undefined && lang !== language
    setLanguage(wanted, { persist }).catch(() => {
      // The former language stays; the next change of address tries again.
    })
  }, [pathname, search, isAuthenticated, isSuperAdmin, accountLanguage, language])

  return null
}

interface Visitor {
  isAuthenticated: boolean
  isSuperAdmin: boolean
  accountLanguage?: string | null
}

function languageWithoutPrefix(path: string, { isAuthenticated, isSuperAdmin, accountLanguage }: Visitor) {
  // The phone applications have no landing page.
  const isHome = path === '/' && (isAuthenticated || getPlatformInfo().isNative)
  const isSitePage = sitePagePaths.includes(path) && !isHome
  if (isSitePage || isDocsPath(path)) return DEFAULT_LANGUAGE
  if (isSupportedLanguage(accountLanguage)) return accountLanguage
  // The operator gets his own language back after he has worked in a shop with another.
  return getStoredLanguage() ?? (isSuperAdmin ? detectLang() : undefined)
}
