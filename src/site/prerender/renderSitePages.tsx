import { prerender } from 'react-dom/static'
import { StaticRouter } from 'react-router'
import { AppRoutes } from '../../AppRoutes'
import { AuthProvider } from '../../core/AuthProvider'
import { DEFAULT_LANGUAGE, languages, setLanguage, withLanguagePrefix } from '../../i18n/languages'
import { localeTableLoaders } from '../../i18n/tables'
import { sitePages } from '../sitePages'
import { describePage } from './pageHead'

/**
 * The public pages as guests see them, in every language whose texts exist: for each address the whole document, made from
 * the application's own page.
 */
export async function* renderSitePages(applicationPage: string) {
  const available = languages.filter(({ code }) => code === DEFAULT_LANGUAGE || `./locales/${code}/site.json` in localeTableLoaders)
  for (const language of available) {
    await setLanguage(language.code)
    for (const page of sitePages) {
      const address = withLanguagePrefix(page.path, language.code).replace(/(?<=.)\/$/, '')
      const markup = await renderRoute(address)
      const document = applicationPage
        .replace('<html lang="ru">', () => `<html lang="${language.code}" dir="${language.dir}">`)
        .replace(/<title>.*<\/title>/, () => describePage(page, language, available))
        .replace('<div id="root">', () => `<div id="root" data-prerendered="${address}">${markup}`)
      yield { address, document }
    }
  }
}

/** Waits for the page's code, which is loaded on demand here as well. */
async function renderRoute(address: string) {
  const { prelude } = await prerender(
    <StaticRouter location={address}>
      <AuthProvider>
        <AppRoutes />
      </AuthProvider>
    </StaticRouter>,
  )
  return new Response(prelude).text()
}
