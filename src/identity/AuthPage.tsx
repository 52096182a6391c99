import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { localizedPath } from '../i18n/languages'
import { translate } from '../i18n/translate'
import { Logo } from '../shell/brand/Logo'
import { Wordmark } from '../shell/brand/Wordmark'
import { TabCard } from '../ui/Card'

interface AuthPageProps {
  /** On the card's tab. */
  caption: string
  title: string
  lead?: ReactNode
  /** Stands below the card. */
  below?: ReactNode
  children: ReactNode
}

/** The page on which people sign in, sign up or get back in: one card, and nothing else to look at. */
export function AuthPage({ caption, title, lead, below, children }: AuthPageProps) {
  return (
    <main tabIndex={-1} className="mx-auto flex min-h-dvh max-w-[432px] flex-col justify-center px-4 py-8 outline-none">
      <AuthPageHeader />
      <TabCard caption={caption}>
        <h1 className="text-xl font-semibold tracking-[-0.01em]">{title}</h1>
        {lead && <p className="mt-0.5 wrap-anywhere text-muted">{lead}</p>}
        <div className="mt-5 flex flex-col gap-4">{children}</div>
      </TabCard>
      {below && <div className="mt-5 text-center">{below}</div>}
    </main>
  )
}

/** On narrow screens, which may be the phone application's, the logo leads nowhere. */
function AuthPageHeader() {
  return (
    <div className="mb-6 flex flex-col items-center gap-1.5">
      <Link to={localizedPath('/')} aria-label={translate('На главную')} className="max-lg:pointer-events-none max-lg:invisible">
        <Logo size={64} className="visible text-accent" />
      </Link>
      <Wordmark className="text-xl" />
    </div>
  )
}
