import type { LanguageInfo } from '../../../records/languages'
import { DEFAULT_LANGUAGE, withLanguagePrefix } from '../../i18n/languages'
import { translate } from '../../i18n/translate'
import { operator } from '../operator'
import type { SitePage } from '../sitePages'

/** What search engines and shared links tell of a public page, and where its other languages are. */
export function describePage({ path, title }: SitePage, language: LanguageInfo, available: LanguageInfo[]) {
  const address = (code: string) => `${operator.siteOrigin}${withLanguagePrefix(path, code)}`.replace(/\/?$/, '/')
  return [
    `<title>${escape(translate(title))}</title>`,
    `<link rel="canonical" href="${address(language.code)}" />`,
    ...available.map(({ code, hreflang }) => `<link rel="alternate" hreflang="${hreflang}" href="${address(code)}" />`),
    `<link rel="alternate" hreflang="x-default" href="${address(DEFAULT_LANGUAGE)}" />`,
  ].join('\n    ')
}

const escape = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('"', '&quot;')
