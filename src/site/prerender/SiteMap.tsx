/*
 * Renders plain links in up to two groups: the site's pages in the current language, and the given
 * page in the other languages. Both are ordinary anchors that work without any script.
 */
import type { LanguageInfo } from '../../../records/languages'
import { currentLanguage, DEFAULT_LANGUAGE, localizedPath, withLanguagePrefix } from '../../i18n/languages'
import { translate } from '../../i18n/translate'
import { seoPageLinks } from '../seoPageLinks'

interface SiteMapProps {
  /**
   * Without a language prefix, since each link below adds the one of its own language.
   */
  path: string
  otherLanguages: LanguageInfo[]
}

/** For browsers without scripts, where no menu unfolds: every page of the site, and this one in the other languages. */
export function SiteMap({ path, otherLanguages }: SiteMapProps) {
  const isRussian = currentLanguage() === DEFAULT_LANGUAGE
  // These addresses get no language prefix, so other languages leave them out.
  const russianPages: [string, string][] = isRussian ? [...seoPageLinks, ['/docs/', 'Документация']] : []
  // The address also serves as the React key, so no two entries may share one.
  const pages: [string, string][] = [
    [localizedPath('/'), translate('Программа для автосервиса')],
    [localizedPath('/features/'), translate('Возможности')],
    [localizedPath('/pricing/'), translate('Тарифы')],
    ...russianPages,
    [localizedPath('/contacts/'), translate('Контакты')],
  ]
  // An empty list of other languages leaves out the second group altogether.
  return (
    <div className="site-width flex flex-wrap gap-x-10 gap-y-4 py-8">
      <nav aria-label={translate('Разделы сайта')} className="flex flex-wrap gap-x-5 gap-y-2">
        {pages.map(([address, title]) => (
          <a key={address} href={address} className="site-link">
            {title}
          </a>
        ))}
      </nav>
      {otherLanguages.length > 0 && (
        <nav aria-label="Language" className="flex flex-wrap gap-x-5 gap-y-2">
          {otherLanguages.map(({ code, name }) => (
            <a key={code} href={withLanguagePrefix(path, code)} lang={code} className="site-link">
              {name}
            </a>
          ))}
        </nav>
      )}
    </div>
  )
}
