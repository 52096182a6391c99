import type { ReactNode } from 'react'
import { prerender } from 'react-dom/static'
import { StaticRouter } from 'react-router'
import type { LanguageInfo } from '../records/languages'
import { namespaces } from '../records/texts'
import { AppRoutes } from './AppRoutes'
import { AuthProvider } from './core/AuthProvider'
import { DEFAULT_LANGUAGE, languages, setLanguage, withLanguagePrefix, withoutTrailingSlashes } from './i18n/languages'
import { localeTableLoaders } from './i18n/tableLoaders'
import { describePage, describeService } from './site/prerender/pageHead'
import { SiteMap } from './site/prerender/SiteMap'
import { sitePages } from './site/sitePages'

/**
 * The public pages as guests see them, in every language whose texts exist: for each address the whole document, made from
 * the application's own page.
 */
export async function* renderSitePages(applicationPage: string) {
  const available = languages.filter(({ code }) => code === DEFAULT_LANGUAGE || namespaces.every((namespace) => `./locales/${code}/${namespace}.json` in localeTableLoaders))
  for (const language of available) {
    await setLanguage(language.code)
    for (const page of sitePages) {
      const address = withoutTrailingSlashes(withLanguagePrefix(page.path, language.code))
      const head = `${describePage(page, language, available)}\n    ${describeService(language)}`
      const markup = untilAppStarts(await renderPage(address))
      const siteMap = await render(<SiteMap path={page.path} otherLanguages={available.filter((each) => each !== language)} />)
      yield { address, document: fillIn(applicationPage, { language, address, head, markup, siteMap }) }
    }
  }
}

/**
 * What somebody typed into a form would vanish with it. And whoever is signed in gets this page too, unseen: its pictures
 * then needn't travel.
 */
const untilAppStarts = (markup: string) => markup.replaceAll('<form ', '<form inert ').replaceAll('fetchPriority="low"', 'loading="lazy"')

interface PageParts {
  language: LanguageInfo
  address: string
  head: string
  markup: string
  siteMap: string
}

const fillIn = (applicationPage: string, { language, address, head, markup, siteMap }: PageParts) =>
  applicationPage
    .replace('<html lang="ru">', () => `<html lang="${language.code}" dir="${language.dir}">`)
    .replace(/<title>.*<\/title>/, () => head)
    // The page can be read without the application: its code comes after the styles and the letters.
    .replaceAll(/<(script type="module"|link rel="modulepreload")/g, '$& fetchpriority="low"')
    .replace('<div id="root"></div>', () => `<div id="root" data-prerendered="${address}"><div class="ready-made">${markup}</div></div>`)
    .replace('</body>', () => `<noscript>${siteMap}</noscript>\n  </body>`)

const renderPage = (address: string) =>
  render(
    <StaticRouter location={address}>
      <AuthProvider>
        <AppRoutes />
      </AuthProvider>
    </StaticRouter>,
  )

/** Waits for the page's code, which is loaded on demand here as well. */
async function render(page: ReactNode) {
  const { prelude } = await prerender(page)
  return new Response(prelude).text()
}
