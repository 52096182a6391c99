import { type ReactNode, useEffect, useLayoutEffect } from 'react'
import { NavigationType, useNavigationType } from 'react-router'

interface PublicPageProps {
  /** For the browser's tab, in the interface language. */
  title: string
  children: ReactNode
}

/** A page outside the application's shell: it bears its name in the tab, and begins at its top when a link has led to it. */
export function PublicPage({ title, children }: PublicPageProps) {
  const navigationType = useNavigationType()
  useDocumentTitle(title)
  useLayoutEffect(() => {
    if (navigationType !== NavigationType.Pop) window.scrollTo(0, 0)
    // Only when the page opens: later steps stay within it.
    // oxlint-disable-next-line react/exhaustive-deps
  }, [])
  return children
}

export function useDocumentTitle(title: string) {
  useEffect(() => {
    document.title = title
  }, [title])
}
