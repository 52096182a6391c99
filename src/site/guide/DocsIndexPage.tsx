/*
 * Draws the start page of the guide. One load of the index feeds both the search and the cards of
 * the sections, and typing filters that index in memory without a further request. The search
 * stands outside LoadedContent, so its field is there from the start and stays if the load fails;
 * until the index has come it simply finds nothing.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { FoundCount } from '../../ui/feedback/FoundCount'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { TextInput } from '../../ui/forms/inputs'
import { PublicPage } from '../PublicPage'
import { SiteLayout } from '../SiteLayout'
import { SitePageHeading, SiteSection } from '../SiteSection'
import { type DocsIndex, type DocsPageRef, searchDocs } from './guide'
import { GuideLoading } from './GuideLoading'
import { DocsSections } from './GuideNavigation'
import { articleAddress, INDEX_ADDRESS, loadDocsIndex } from './loadDocs'

/** The guide's table of contents, with a search over its titles. */
export function DocsIndexPage() {
  // The message is for a request that fails outright. A reply with an error status brings its own
  // text, with the number, from loadDocsIndex.
  const index = useLoaded(INDEX_ADDRESS, translate('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.'), { read: loadDocsIndex })
  return (
    <PublicPage title="Документация Korvalis">
      <SiteLayout>
        <SiteSection>
          <SitePageHeading
            kicker={translate('Документация')}
            title={translate('Как пользоваться Korvalis')}
            lead={translate(
              'Заказ-наряды, клиенты, запись, склад, касса, зарплата и отчёты — разделы идут в том же порядке, что и в программе. Начните с первого или откройте нужный из списка.',
            )}
          />
          <DocsSearch index={index.data} />
          <LoadedContent of={index} skeleton={<GuideLoading>{translate('Загружаем оглавление…')}</GuideLoading>}>
            {(loaded) => <DocsSections index={loaded} addressOf={articleAddress} />}
          </LoadedContent>
        </SiteSection>
      </SiteLayout>
    </PublicPage>
  )
}

function DocsSearch({ index }: { index: DocsIndex | null }) {
  const [text, setText] = useState('')
  // Worked out anew at each render, so the hits can't lag behind the text or the index. searchDocs
  // returns nothing for blank text and cuts the list at 20.
  const hits = index ? searchDocs(index, text) : []
  return (
    <div className="my-8 max-w-[560px]">
      <label htmlFor="docs-q" className="sr-only">
        {translate('Поиск по документации')}
      </label>
      <TextInput id="docs-q" type="search" value={text} onChange={({ target }) => setText(target.value)} placeholder={translate('Название раздела или страницы')} />
      <FoundCount count={index && text ? hits.length : null} />
      {index && text && hits.length === 0 && <p className="mt-3">{translate('Ничего не найдено.')}</p>}
      {hits.length > 0 && <Hits hits={hits} />}
    </div>
  )
}

/**
 * The section's title is shown with each hit because it may be the reason for the match. The file
 * serves as key since a page is identified by section and page id together, and hits come from
 * several sections.
 */
const Hits = ({ hits }: { hits: DocsPageRef[] }) => (
  <ul className="mt-3 divide-y divide-line rounded-panel border border-line bg-surface">
    {hits.map((hit) => (
      <li key={hit.page.file}>
        <Link to={articleAddress(hit)} className="block px-4 py-2.5 hover:bg-page touch:py-3">
          <span className="text-muted">{hit.section.title} · </span>
          {hit.page.title}
        </Link>
      </li>
    ))}
  </ul>
)
