/** The guide's table of contents, public/docs/index.json. The guide exists in Russian only. */
export interface DocsIndex {
  sections: DocsSection[]
}

export interface DocsSection {
  id: string
  title: string
  pages: DocsPageEntry[]
}

export interface DocsPageEntry {
  id: string
  title: string
  /** Where its Markdown lies below "/docs/". */
  file: string
}

export interface DocsPageRef {
  section: DocsSection
  page: DocsPageEntry
}

/** All articles in the order in which they are read. */
export const flattenDocsPages = ({ sections }: DocsIndex): DocsPageRef[] => sections.flatMap((section) => section.pages.map((page) => ({ section, page })))

export const findDocsPage = (index: DocsIndex, sectionId = '', pageId = '') =>
  flattenDocsPages(index).find(({ section, page }) => section.id === sectionId && page.id === pageId)

const MOST_HITS = 20

/** The articles whose title, or whose section's title, holds the text. */
export function searchDocs(index: DocsIndex, text: string): DocsPageRef[] {
  const wanted = text.trim().toLowerCase()
  if (!wanted) return []
  return flattenDocsPages(index)
    .filter(({ section, page }) => [page.title, section.title].some((title) => title.toLowerCase().includes(wanted)))
    .slice(0, MOST_HITS)
}
