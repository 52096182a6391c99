/*
 * Draws the links of the guide in three forms, all from the same index: a tree beside the article,
 * a pair of neighbours below it, and cards for the start page. The components keep no state, and
 * they get each address from the caller's addressOf, so the shape of the addresses is decided
 * elsewhere.
 */
import { Link } from 'react-router'
import { type DocsIndex, type DocsPageRef, flattenDocsPages } from './guide'

/**
 * current.page has to be the very object that lies in index, as findDocsPage returns it, because
 * it is compared by identity. A copy with equal ids would mark nothing in the tree.
 */
interface NavigationProps {
  index: DocsIndex
  /** The article that is shown. */
  current: DocsPageRef
  addressOf: (article: DocsPageRef) => string
}

/** All sections with their articles. */
export function DocsTree({ index, current, addressOf }: NavigationProps) {
  // The pair { section, page } is made anew for each link, so the comparison below is between
  // pages and not between pairs.
  return (
    <nav aria-label="Оглавление документации" className="flex flex-col gap-5">
      {index.sections.map((section) => (
        <div key={section.id}>
          <p className="kicker">{section.title}</p>
          <ul className="mt-1.5">
            {section.pages.map((page) => (
              <li key={page.id}>
                <Link
                  to={addressOf({ section, page })}
                  aria-current={page === current.page ? 'page' : undefined}
                  className="-mx-2 block rounded-small px-2 py-1 -outline-offset-2 hover:text-accent-ink aria-[current=page]:bg-accent-soft aria-[current=page]:font-medium aria-[current=page]:text-accent-ink touch:py-3"
                >
                  {page.title}
                </Link>
              </li>
            ))}
          </ul>
        </div>
      ))}
    </nav>
  )
}

/** Leads on through the guide as through a book. */
export function DocsPager({ index, current, addressOf }: NavigationProps) {
  // Flattening lets the pager cross from one section to the next. With two sections of two
  // articles each, the second article has place 1: its neighbours are 0 in its own section and 2,
  // the first of the next section.
  const articles = flattenDocsPages(index)
  const place = articles.findIndex(({ page }) => page === current.page)
  // At place 0 this reads articles[-1], which is undefined in JavaScript, so the first article
  // gets no link back. The last one gets no next link in the same way.
  const previous = articles[place - 1]
  const next = articles[place + 1]
  // A guide with a single article would otherwise show an empty bar with a border.
  if (!previous && !next) return null
  return (
    <nav aria-label="Соседние страницы" className="mt-12 flex max-w-[75ch] gap-4 border-t border-line pt-6 text-base max-sm:flex-col sm:justify-between">
      {previous && (
        <Link to={addressOf(previous)} rel="prev" className="text-target group sm:max-w-[45%]">
          <span className="kicker block">← Предыдущая</span>
          <span className="font-medium text-accent-ink group-hover:underline">{previous.page.title}</span>
        </Link>
      )}
      {next && (
        <Link to={addressOf(next)} rel="next" className="text-target group text-end sm:ms-auto sm:max-w-[45%]">
          <span className="kicker block">Следующая →</span>
          <span className="font-medium text-accent-ink group-hover:underline">{next.page.title}</span>
        </Link>
      )}
    </nav>
  )
}

/** The table of contents: a card for each section. */
export function DocsSections({ index, addressOf }: Omit<NavigationProps, 'current'>) {
  return (
    <div className="grid gap-4 sm:grid-cols-2 lg:grid-cols-3">
      {index.sections.map((section) => (
        <section key={section.id} className="card">
          <h2 className="card-title">{section.title}</h2>
          <ul className="mt-2">
            {section.pages.map((page) => (
              <li key={page.id}>
                <Link to={addressOf({ section, page })} className="block py-1 text-accent-ink hover:underline touch:py-3">
                  {page.title}
                </Link>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  )
}
