import { useAuth } from '../../core/AuthProvider'
import { getPlatformInfo } from '../../core/platform'
import { translate } from '../../i18n/translate'
import { Banner } from './Banner'

/**
 * Somebody else has signed in in another tab, or the session has ended. Once its user has signed in anew beside it, the
 * page can be saved as it is.
 */
export function SessionOverBanner() {
  const { isSessionOver, isImpersonating } = useAuth()
  if (!isSessionOver || isImpersonating) return null

  // A phone application has no second tab.
  const openSignIn = () => window.open('/login', getPlatformInfo().isNative ? '_self' : '_blank')
  return (
    <Banner action={translate('Войти')} onAction={openSignIn}>
      {translate('Сессия завершена, войдите заново')}
    </Banner>
  )
}
