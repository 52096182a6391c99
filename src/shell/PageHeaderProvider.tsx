import { createContext, type ReactNode, useContext, useLayoutEffect, useState } from 'react'
import { ScreenName } from '../ui/ScreenName'

export interface PageHeaderMeta {
  title: string
  subtitle?: string
}

interface PageHeader {
  /** Null while no page has named itself. */
  meta: PageHeaderMeta | null
  setMeta: (meta: PageHeaderMeta | null) => void
}

const PageHeaderContext = createContext<PageHeader | null>(null)

export function PageHeaderProvider({ children }: { children: ReactNode }) {
  const [meta, setMeta] = useState<PageHeaderMeta | null>(null)
  return (
    <PageHeaderContext value={{ meta, setMeta }}>
      <ScreenName value={[meta?.title, meta?.subtitle].filter(Boolean).join(' · ')}>{children}</ScreenName>
    </PageHeaderContext>
  )
}

export function usePageHeader(): PageHeader {
  const header = useContext(PageHeaderContext)
  if (!header) throw new Error('usePageHeader вне PageHeaderProvider')
  return header
}

/** Names the calling page in the header for as long as the page is shown. */
export function usePageTitle(title: string, subtitle?: string) {
  const { setMeta } = usePageHeader()

  useLayoutEffect(() => {
    setMeta({ title, subtitle })
    return () => setMeta(null)
  }, [setMeta, title, subtitle])
}
