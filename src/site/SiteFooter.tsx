import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { currentLanguage, DEFAULT_LANGUAGE, localizedPath } from '../i18n/languages'
import { markForTranslation, translate } from '../i18n/translate'
import { Logo } from '../shell/brand/Logo'
import { EmailLink, PhoneLink } from './contactLinks'
import { LanguageSelect } from './LanguageSelect'
import { operator } from './operator'
import { seoPageLinks } from './seoPageLinks'

interface SiteFooterProps {
  languageChoice?: ReactNode
}

export function SiteFooter({ languageChoice = <LanguageSelect /> }: SiteFooterProps) {
  return (
    <footer className="border-t border-line bg-surface pb-[env(safe-area-inset-bottom)] text-muted">
      <div className="site-width flex flex-col gap-6 py-8">
        <div className="grid gap-4 sm:grid-cols-3 sm:gap-8">
          <p className="flex items-start gap-2">
            <Logo size={20} bg="var(--surface)" className="text-accent" />
            <span>
              {translate('Korvalis — учёт и документооборот для автосервисов.')} <bdi>{operator.siteDomain}</bdi>
            </span>
          </p>
          <ModuleLine />
          <p className="flex flex-col items-start gap-1 sm:items-end">
            <PhoneLink />
            <EmailLink />
          </p>
        </div>
        {currentLanguage() === DEFAULT_LANGUAGE && <Articles />}
        <LegalLine languageChoice={languageChoice} />
      </div>
    </footer>
  )
}

const footerModules = ['Заказ-наряды', 'Склад', 'Касса', 'Зарплата', 'Прибыль'].map(markForTranslation)

function ModuleLine() {
  const [orders = '', ...others] = footerModules.map((name) => translate(name))
  const isRussian = currentLanguage() === DEFAULT_LANGUAGE
  return (
    <p>
      {isRussian ? (
        <a href="/zakaz-naryad/" className="site-link">
          {orders}
        </a>
      ) : (
        orders
      )}
      {others.map((name) => ` · ${name}`)}
    </p>
  )
}

function Articles() {
  return (
    <ul className="flex flex-wrap gap-x-5 gap-y-1 border-t border-line pt-6 text-xs touch:grid touch:grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] touch:pt-4">
      {seoPageLinks.map(([path, title]) => (
        <li key={path}>
          <a href={path} className="site-link">
            {title}
          </a>
        </li>
      ))}
    </ul>
  )
}

function LegalLine({ languageChoice }: SiteFooterProps) {
  const [year] = useState(() => new Date().getFullYear())
  return (
    <div className="flex flex-wrap items-center gap-x-5 gap-y-2 border-t border-line pt-4 text-xs">
      <Link to={localizedPath('/agreement/')} className="site-link">
        {translate('Публичная оферта')}
      </Link>
      <a href="/privacy.html" className="site-link">
        {translate('Политика конфиденциальности')}
      </a>
      <Link to={localizedPath('/requisites/')} className="site-link">
        {translate('Реквизиты')}
      </Link>
      {languageChoice}
      <bdi lang="ru">
        {operator.shortName} · ИНН {operator.taxNumber} · ОГРНИП {operator.registrationNumber}
      </bdi>
      <span className="ms-auto">
        {/* On static pages /i18n.js fills it in. */}
        <span data-year="">{year}</span> {translate('Дизайн и разработка')}{' '}
        <a href={operator.developer.address} target="_blank" rel="noopener noreferrer" className="site-link">
          <bdi>{operator.developer.name}</bdi>
        </a>
      </span>
    </div>
  )
}
