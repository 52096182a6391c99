import { IconLock } from '@tabler/icons-react'
import { Suspense, useContext, useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../core/AuthProvider'
import { getPlatformInfo } from '../../core/platform'
import { getCurrentUser } from '../../core/session'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { TopDialog } from '../../ui/dialogs/TopDialog'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { useLayer } from '../../ui/useLayer'
import { Banner } from './Banner'
import { fullName } from './fullName'
import { SignInFormContext } from './SignInFormContext'

/**
 * The session has ended. Once its user has signed in anew in another tab, the page can be saved as it is; somebody else, who
 * has signed in there, doesn't get to see it.
 */
export function SessionOverBanner() {
  const { isSessionOver, isSessionTaken, isImpersonating } = useAuth()
  const [isSigningIn, setIsSigningIn] = useState(false)
  if (!isSessionOver || isImpersonating) return null
  if (isSessionTaken) return <HiddenPage />
  return (
    // What was typed into an open dialog would be lost if it had to be closed first.
    <div data-above-dialogs className="relative z-101">
      <Banner action={translate('Войти')} onAction={() => (getPlatformInfo().isNative ? setIsSigningIn(true) : openSignIn())}>
        {translate('Сессия завершена, войдите заново')}
      </Banner>
      {isSigningIn && <SignInDialog onClose={() => setIsSigningIn(false)} />}
    </div>
  )
}

const openSignIn = () => window.open('/login')

/** A phone application has no second tab: there the page waits below. Only its own user comes back to it. */
function SignInDialog({ onClose }: { onClose: () => void }) {
  const drawSignInForm = useContext(SignInFormContext)
  const { user } = useAuth()
  const navigate = useNavigate()

  function goOn() {
    onClose()
    if (getCurrentUser()?.UserId !== user?.UserId) void navigate('/', { replace: true })
  }

  return (
    <TopDialog title={translate('Вход в систему')} onClose={onClose}>
      <Suspense fallback={<Skeleton rows={4} />}>{drawSignInForm(goOn)}</Suspense>
    </TopDialog>
  )
}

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
