/*
 * Puts header, content and footer around a public page and relaxes the viewport tag for as long as
 * that page is mounted.
 */
import { type ReactNode, useLayoutEffect } from 'react'
import { SiteFooter } from './SiteFooter'
import { SiteHeader } from './SiteHeader'

/** The frame of every public page. */
export function SiteLayout({ children }: { children: ReactNode }) {
  useZoomableViewport()
  return (
    <div className="flex min-h-dvh flex-col">
      <SiteHeader />
      <main tabIndex={-1} className="grow outline-none">{children}</main>
      <SiteFooter />
    </div>
  )
}

/** The application's own screens can't be zoomed; whoever reads may. */
function useZoomableViewport() {
  useLayoutEffect(() => {
    const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]')
    if (!viewport) return
    // Kept for the cleanup, which puts back exactly what stood here before. Without a viewport tag
    // nothing is changed and nothing needs restoring.
    const formerContent = viewport.content
    viewport.content = 'width=device-width, initial-scale=1.0, viewport-fit=cover'
    return () => {
      viewport.content = formerContent
    }
  }, [])
}
