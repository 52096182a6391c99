import { IconLock } from '@tabler/icons-react'
import { useAuth } from '../../core/AuthProvider'
import { getPlatformInfo } from '../../core/platform'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { useLayer } from '../../ui/useLayer'
import { Banner } from './Banner'
import { fullName } from './fullName'

/**
 * The session has ended. Once its user has signed in anew in another tab, the page can be saved as it is; somebody else, who
 * has signed in there, doesn't get to see it.
 */
export function SessionOverBanner() {
  const { isSessionOver, isSessionTaken, isImpersonating } = useAuth()
  if (!isSessionOver || isImpersonating) return null
  if (isSessionTaken) return <HiddenPage />
  return (
    // What was typed into an open dialog would be lost if it had to be closed first.
    <div data-above-dialogs className="relative z-101">
      <Banner action={translate('Войти')} onAction={openSignIn}>
        {translate('Сессия завершена, войдите заново')}
      </Banner>
    </div>
  )
}

// A phone application has no second tab.
const openSignIn = () => window.open('/login', getPlatformInfo().isNative ? '_self' : '_blank')

function showOverAll(dialog: HTMLDialogElement) {
  dialog.showModal()
  return () => dialog.close()
}

/** Lies above everything, open dialogs too, and keeps the keyboard and screen readers out of it. */
function HiddenPage() {
  const { user } = useAuth()
  // What lies below would be closed in its place, with all that was typed there.
  useLayer(() => {})
  return (
    <dialog
      ref={showOverAll}
      closedby="none"
      // For browsers that don't know `closedby`.
      onCancel={(event) => event.preventDefault()}
      aria-labelledby="hidden-page"
      className="m-0 flex size-full max-h-none max-w-none flex-col items-center justify-center gap-1 bg-page p-4 text-center text-ink"
    >
      <span className="mb-3 flex size-14 items-center justify-center rounded-panel border border-line bg-surface text-faint">
        <IconLock size={26} stroke={1.5} aria-hidden />
      </span>
      <h1 id="hidden-page" dir="auto" className="text-lg font-semibold wrap-anywhere">
        {user && (fullName(user) || user.Email)}
      </h1>
      <p className="text-muted">{translate('Сессия завершена, войдите заново')}</p>
      <Button variant="primary" className="mt-4" onClick={openSignIn}>
        {translate('Войти')}
      </Button>
    </dialog>
  )
}
