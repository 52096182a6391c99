/*
 * Shows the article that the two route parameters name. The work goes in two steps: the index is
 * loaded first, as it alone tells which file belongs to the article, and then the Markdown itself.
 * An address that the index doesn't know leads to the table of contents, and a failure of either
 * load takes the place of the whole article.
 */
import { useLayoutEffect } from 'react'
import { Navigate, useParams } from 'react-router'
import { useLoaded } from '../../core/useLoaded'
import { localizedPath } from '../../i18n/languages'
import { translate } from '../../i18n/translate'
import { LoadError } from '../../ui/feedback/LoadError'
import { Breadcrumbs } from '../Breadcrumbs'
import { useDocumentTitle } from '../PublicPage'
import { SiteLayout } from '../SiteLayout'
import { SiteSection } from '../SiteSection'
import { type DocsIndex, type DocsPageRef, findDocsPage } from './guide'
import { GuideLoading } from './GuideLoading'
import { DocsPager, DocsTree } from './GuideNavigation'
import { articleAddress, INDEX_ADDRESS, loadDocsIndex, loadDocsPage } from './loadDocs'
import { MarkdownArticle } from './MarkdownArticle'

/** One article of the guide, among all the others. */
export function DocsPage() {
  const { section, page } = useParams()
  const noConnection = translate('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')
  const index = useLoaded(INDEX_ADDRESS, noConnection, { read: loadDocsIndex })
  const article = index.data ? findDocsPage(index.data, section, page) : undefined
  // There is no address until the index has named the article. For /docs/orders/list the entry's
  // file may be "orders/list.md", which gives "/docs/orders/list.md".
  const text = useLoaded(article ? `/docs/${article.page.file}` : null, noConnection, { read: loadDocsPage })

  // A layout effect runs before the browser paints, so the new article isn't seen for a moment at
  // the old scroll position.
  useLayoutEffect(() => {
    // preventScroll keeps the focus from moving the window again after it has been put at the top.
    window.scrollTo(0, 0)
    // The link that has led here may still be there: the keyboard goes on in the new text.
    if (document.activeElement !== document.body) document.querySelector('main')!.focus({ preventScroll: true })
  }, [section, page])

  // The check for index.data matters: while the index is loading, article is undefined too, and
  // every reader would be sent away. With replace, the Back button doesn't return to the unknown
  // address.
  if (index.data && !article) return <Navigate to="/docs/" replace />
  // A failed index comes first, and the retry repeats just the load that failed.
  const failed = [index, text].find(({ error }) => error)
  return (
    <SiteLayout>
      <SiteSection className="pt-8">
        {failed && <LoadError onRetry={failed.reload}>{failed.error}</LoadError>}
        {!failed && !index.data && <GuideLoading>{translate('Загружаем документацию…')}</GuideLoading>}
        {!failed && index.data && article && <ArticleView index={index.data} article={article} text={text.data} />}
      </SiteSection>
    </SiteLayout>
  )
}

interface ArticleViewProps {
  index: DocsIndex
  article: DocsPageRef
  /** Null while it is loading. */
  text: string | null
}

/**
 * Mounted only once the article is known, which lets it set the title without a condition around
 * the hook. Breadcrumbs and tree already stand while the text is loading.
 */
function ArticleView({ index, article, text }: ArticleViewProps) {
  const { section, page } = article
  useDocumentTitle(`${page.title} — Документация Korvalis`)
  return (
    <>
      <Breadcrumbs
        trail={[
          { title: 'Главная', path: localizedPath('/') },
          { title: 'Документация', path: '/docs/' },
          { title: section.title, path: '/docs/' },
        ]}
        title={page.title}
      />
      <div className="mt-8 grid grid-cols-[minmax(0,1fr)] gap-12 lg:grid-cols-[240px_minmax(0,1fr)]">
        <div className="sticky top-6 -mx-2 max-h-[calc(100dvh-3rem)] self-start overflow-y-auto px-2 max-lg:hidden">
          <DocsTree index={index} current={article} addressOf={articleAddress} />
        </div>
        <div>
          {text === null ? <GuideLoading>{translate('Загружаем страницу…')}</GuideLoading> : <MarkdownArticle text={text} />}
          <DocsPager index={index} current={article} addressOf={articleAddress} />
        </div>
      </div>
    </>
  )
}
