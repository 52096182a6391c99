/*
 * Draws the bar at the top of the public site: brand, navigation, language and phone, account
 * buttons. The navigation comes from one constant list, which is filtered by the current language
 * and turned into links that compare their own target with the router's location to mark the open
 * page. Language and phone as well as the account buttons are slots with defaults, so a caller can
 * replace either without touching the rest. The default buttons follow the sign-in state from
 * useAuth.
 */
import type { ReactNode } from 'react'
import { Link, useLocation } from 'react-router'
import { useAuth } from '../core/AuthProvider'
import { currentLanguage, DEFAULT_LANGUAGE, localizedPath } from '../i18n/languages'
import { markForTranslation, translate } from '../i18n/translate'
import { Logo } from '../shell/brand/Logo'
import { Wordmark } from '../shell/brand/Wordmark'
import { LinkButton } from '../ui/buttons/Button'
import { useShownWhole } from '../ui/useShownWhole'
import { PhoneLink } from './contactLinks'
import { LanguageSelect } from './LanguageSelect'

interface SiteNavItem {
  label: string
  path: string
  /** Exists in Russian alone, at this address. */
  isRussianOnly?: boolean
  /** A static page, which the browser has to load. */
  isOutside?: boolean
}

/**
 * Labels stay in Russian here and are translated when a link renders, so this list holds for any
 * language. Paths end with a slash because NavigationLink cuts off the last character to compare,
 * and they serve as React keys, so two items must not share one.
 */
const siteNavItems: SiteNavItem[] = [
  { label: markForTranslation('Главная'), path: '/' },
  { label: markForTranslation('Возможности'), path: '/features/' },
  { label: markForTranslation('Тарифы'), path: '/pricing/' },
  { label: markForTranslation('Документация'), path: '/docs/', isRussianOnly: true },
  { label: markForTranslation('Блог'), path: '/blog/', isRussianOnly: true, isOutside: true },
  { label: markForTranslation('Контакты'), path: '/contacts/' },
]

interface SiteHeaderProps {
  languageAndPhone?: ReactNode
  /**
   * The default applies only to undefined; null leaves the slot empty. With a node of its own a
   * caller keeps AccountButtons from rendering, and so its useAuth call from running.
   */
  accountButtons?: ReactNode
}

/**
 * One line where there is room; on phones the brand with the buttons, the navigation, then language and phone.
 * Static pages bring what they can operate without the application.
 */
export function SiteHeader({ languageAndPhone = <LanguageAndPhone />, accountButtons = <AccountButtons /> }: SiteHeaderProps) {
  return (
    <header className="border-b border-line bg-surface pt-[env(safe-area-inset-top)]">
      <div className="site-width flex flex-wrap items-center gap-x-6 gap-y-1 py-2 max-md:gap-x-2">
        <Link to={localizedPath('/')} className="flex items-center gap-3 rounded-small touch:min-h-control-sm max-md:gap-2">
          <Logo size={34} bg="var(--surface)" className="text-accent" />
          <Wordmark className="text-lg" />
        </Link>
        <SiteNavigation />
        <div className="flex flex-wrap items-center justify-between gap-x-6 max-md:gap-x-2 max-xl:order-3 max-xl:grow lg:justify-end xl:ms-auto">
          {languageAndPhone}
        </div>
        <div className="flex items-center gap-1 max-xl:ms-auto max-md:order-1">{accountButtons}</div>
        {/* On tablets the second line begins here, also where short words would leave room on the first. */}
        <span className="order-1 hidden w-full md:max-xl:block" />
      </div>
    </header>
  )
}

function SiteNavigation() {
  const isRussian = currentLanguage() === DEFAULT_LANGUAGE
  return (
    <nav aria-label={translate('Разделы сайта')} className="strip -m-1 min-w-0 gap-x-5 p-1 max-xl:order-2 max-md:w-full">
      {siteNavItems
        .filter((item) => isRussian || !item.isRussianOnly)
        .map((item) => (
          <NavigationLink key={item.path} {...item} />
        ))}
    </nav>
  )
}

function NavigationLink({ label, path, isRussianOnly, isOutside }: SiteNavItem) {
  const { pathname } = useLocation()
  // A page without translations keeps its address as written; the others get the address for the
  // current language.
  const target = isRussianOnly ? path : localizedPath(path)
  // Both spellings of an address count: '/pricing/' is current at '/pricing/' and at '/pricing'.
  // The comparison is exact, so '/docs/orders/new' doesn't mark '/docs/'. The root is left out of
  // the second test because cutting its slash would leave an empty string.
  const isCurrent = pathname === target || (target !== '/' && pathname === target.slice(0, -1))
  const link = useShownWhole<HTMLAnchorElement>(isCurrent)
  // The transparent lower border keeps its two pixels on unmarked links, so the text doesn't shift
  // when a link becomes current and the border takes on colour.
  const look = `flex h-11 shrink-0 items-center justify-center border-b-2 touch:min-w-control-sm border-transparent pt-0.5 hover:text-accent-ink aria-[current=page]:border-accent aria-[current=page]:font-semibold`

  // The router would handle a Link without loading anything, so a static page needs a plain
  // anchor. Both branches carry the same ref, mark and look.
  if (isOutside) {
    return (
      <a ref={link} href={target} aria-current={isCurrent ? 'page' : undefined} className={look}>
        {translate(label)}
      </a>
    )
  }
  return (
    <Link ref={link} to={target} aria-current={isCurrent ? 'page' : undefined} className={look}>
      {translate(label)}
    </Link>
  )
}

const LanguageAndPhone = () => (
  <>
    <LanguageSelect />
    <PhoneLink className="font-medium whitespace-nowrap" />
  </>
)

function AccountButtons() {
  const { isAuthenticated } = useAuth()
  // Somebody signed in sees one link into the application; guests get registration and sign-in
  // instead.
  if (isAuthenticated) {
    return (
      <LinkButton to="/" variant="primary">
        {translate('Перейти в кабинет')}
      </LinkButton>
    )
  }
  return (
    <>
      <LinkButton to="/register" variant="ghost" className="max-md:px-2.5">
        {translate('Попробовать')}
      </LinkButton>
      <LinkButton to="/login" variant="primary">
        {translate('Войти')}
      </LinkButton>
    </>
  )
}
