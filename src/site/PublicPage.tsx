import { type ReactNode, useEffect, useLayoutEffect } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'

interface PublicPageProps {
  /** For the browser's tab, in the interface language. */
  title: string
  children: ReactNode
}

/** A page outside the application's shell: it bears its name in the tab, and begins at its top when a link has led to it. */
export function PublicPage({ title, children }: PublicPageProps) {
  const { pathname } = useLocation()
  const isBackOrReload = useNavigationType() === NavigationType.Pop
  useDocumentTitle(title)
  useLayoutEffect(() => {
    if (!isBackOrReload) window.scrollTo(0, 0)
  }, [pathname, isBackOrReload])
  return children
}

export function useDocumentTitle(title: string) {
  useEffect(() => {
    document.title = title
  }, [title])
}
