/*
 * Lays out the contents page and the article pages of the guide as static copies. Both hand
 * copyAddress to the navigation components, so that their links lead to other static copies. The
 * breadcrumbs are put together from home, contents and the title of the section. Texts stand here
 * in Russian and don't pass through translate.
 */
import { Breadcrumbs } from '../Breadcrumbs'
import type { DocsIndex, DocsPageRef } from '../guide/guide'
import { DocsPager, DocsSections, DocsTree } from '../guide/GuideNavigation'
import { SiteSection } from '../SiteSection'
import { StaticArticle } from './StaticArticle'

/** With the slash at its end an address of the guide is its static copy. */
export const copyAddress = ({ section, page }: DocsPageRef) => `/docs/${section.id}/${page.id}/`

export const home = { title: 'Главная', path: '/' }
export const contents = { title: 'Документация', path: '/docs/' }
/** No section has a page of its own. */
export const parentsOf = ({ section }: DocsPageRef) => [home, contents, { title: section.title, path: contents.path }]

export const guideLead = 'Как вести автосервис в программе: от первого входа и заказ-нарядов до кассы, зарплаты мастеров и отчёта по прибыли.'

/**
 * The trail holds home alone, since the contents page is itself the current title.
 */
export const GuideContents = ({ index }: { index: DocsIndex }) => (
  <SiteSection className="pt-8">
    <Breadcrumbs trail={[home]} title={contents.title} />
    <h1 className="site-title mt-8">Документация Korvalis</h1>
    <p className="mt-4 mb-10 max-w-[70ch] text-lg">{guideLead}</p>
    <DocsSections index={index} addressOf={copyAddress} />
  </SiteSection>
)

interface GuideArticleProps {
  index: DocsIndex
  article: DocsPageRef
  text: string
}

/**
 * The tree comes before the article in the markup but is moved below it on narrow screens. The
 * link above the grid is there for those screens and jumps down to the tree, so its address must
 * match the id contents. On wide screens the link is hidden and the tree takes the 240px column.
 */
export const GuideArticle = ({ index, article, text }: GuideArticleProps) => (
  <SiteSection className="pt-8">
    <Breadcrumbs trail={parentsOf(article)} title={article.page.title} />
    <a href="#contents" className="site-text-link mt-4 inline-block lg:hidden">
      Все разделы документации ↓
    </a>
    <div className="mt-8 grid grid-cols-[minmax(0,1fr)] gap-12 lg:grid-cols-[240px_minmax(0,1fr)]">
      <div id="contents" className="max-lg:order-last">
        <DocsTree index={index} current={article} addressOf={copyAddress} />
      </div>
      <div>
        <StaticArticle text={text} />
        <DocsPager index={index} current={article} addressOf={copyAddress} />
      </div>
    </div>
  </SiteSection>
)
