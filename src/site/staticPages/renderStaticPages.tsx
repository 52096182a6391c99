import type { ReactNode } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { StaticRouter } from 'react-router'
import guideIndex from '../../../public/docs/index.json'
import { Breadcrumbs } from '../Breadcrumbs'
import { flattenDocsPages } from '../guide/guide'
import { operator } from '../operator'
import { describeAddress, structuredData } from '../prerender/pageHead'
import { SiteSection } from '../SiteSection'
import { contents, copyAddress, GuideArticle, GuideContents, guideLead, home, parentsOf } from './GuidePages'
import { readMarkdown } from './markdown'
import { hasPicture, StaticArticle } from './StaticArticle'
import { StaticFrame } from './StaticFrame'
import { staticTexts } from './staticTexts'

interface Step {
  title: string
  path: string
}

interface StaticPage {
  /** Ends with a slash or with ".html". */
  address: string
  title: string
  description: string
  /** What leads to the page, from the outside in, for search engines. */
  trail: Step[]
  picture?: string
  content: ReactNode
}

const guideTexts = import.meta.glob<string>('/public/docs/**/*.md', { query: '?raw', import: 'default', eager: true })

/** All pages that do without the application: those of the website, and the guide's copies for search engines. */
export const staticPages: StaticPage[] = [...staticTexts.map(describeText), ...describeGuide()]

function describeText({ address, text, title, description }: (typeof staticTexts)[number]): StaticPage {
  const parents = /^\/blog\/./.test(address) ? [home, { title: 'Блог', path: '/blog/' }] : [home]
  return {
    address,
    title: `${title} — Korvalis`,
    description,
    trail: [...parents, { title, path: address }],
    content: (
      <SiteSection width={860} className="pt-8">
        <Breadcrumbs trail={parents} title={title} />
        <div className="mt-8">
          <StaticArticle text={text} />
        </div>
      </SiteSection>
    ),
  }
}

function describeGuide(): StaticPage[] {
  const start = { address: '/docs/', title: 'Документация Korvalis', description: guideLead, trail: [home, contents], content: <GuideContents index={guideIndex} /> }
  const articles = flattenDocsPages(guideIndex).map((article): StaticPage => {
    const text = guideTexts[`/public/docs/${article.page.file}`]
    if (text === undefined) throw new Error(`The guide's index names ${article.page.file}, which isn't there`)
    const address = copyAddress(article)
    return {
      address,
      title: `${article.page.title} — Документация Korvalis`,
      description: readMarkdown(text).description,
      trail: [...parentsOf(article), { title: article.page.title, path: address }],
      picture: Array.from(text.matchAll(/!\[[^\]]*\]\(([^)\s]+)\)/g), ([, picture = '']) => picture).find(hasPicture) ?? '/icon-512.png',
      content: <GuideArticle index={guideIndex} article={article} text={text} />,
    }
  })
  return [start, ...articles]
}

/** The whole document, made from the application's own page: its head without its scripts. */
export function renderStaticPage(page: StaticPage, applicationPage: string) {
  const markup = renderToStaticMarkup(
    <StaticRouter location={page.address}>
      <StaticFrame>{page.content}</StaticFrame>
    </StaticRouter>,
  )
  return applicationPage
    .replace(/ *<(script type="module"[^>]*><\/script|link rel="modulepreload"[^>]*)>\n?/g, '')
    .replace(/(<meta name="viewport" content=)"[^"]*"/, '$1"width=device-width, initial-scale=1, viewport-fit=cover"')
    .replace(/<title>.*<\/title>/, () => describe(page))
    .replace('<div id="root"></div>', () => markup)
}

function describe({ address, title, description, trail, picture }: StaticPage) {
  // It stands in for other addresses, and has none of its own.
  if (address === '/404.html') return `<title>${title}</title>`
  const url = operator.siteOrigin + address
  const article = { '@type': 'Article', headline: trail.at(-1)?.title ?? title, description, inLanguage: 'ru', url, publisher: { '@type': 'Organization', name: 'Korvalis' } }
  const breadcrumbs = {
    '@type': 'BreadcrumbList',
    itemListElement: trail.map((step, place) => ({ '@type': 'ListItem', position: place + 1, name: step.title, item: operator.siteOrigin + step.path })),
  }
  return [
    describeAddress({ address: url, title, description, locale: 'ru_RU', picture: picture && operator.siteOrigin + picture }),
    structuredData([article, breadcrumbs]),
    '<script src="/blog/_shared.js" defer></script>',
  ].join('\n    ')
}
