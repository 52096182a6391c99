import type { ReactNode } from 'react'
import { PhoneLink } from '../contactLinks'
import { SiteFooter } from '../SiteFooter'
import { SiteHeader } from '../SiteHeader'

/** The frame of the pages that do without the application. /i18n.js fills in the language choice, /blog/_shared.js knows who is signed in. */
export function StaticFrame({ children }: { children: ReactNode }) {
  return (
    <div className="flex min-h-dvh flex-col">
      <SiteHeader languageAndPhone={<LanguageAndPhone />} accountButtons={<AccountLinks />} />
      <main className="grow">{children}</main>
      <SiteFooter languageChoice={null} />
    </div>
  )
}

const LanguageAndPhone = () => (
  <>
    <span data-lang-switcher="" className="flex min-h-11 items-center" />
    <PhoneLink className="font-medium xl:hidden" />
  </>
)

const AccountLinks = () => (
  <>
    <a href="/login" className="site-nav__link button button-ghost">
      Войти
    </a>
    <a href="/register" className="site-header__cta button button-primary">
      <span>
        Попробовать<span className="max-md:sr-only"> бесплатно</span>
      </span>
    </a>
  </>
)
