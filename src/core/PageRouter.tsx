import { createContext, type ReactNode, startTransition, useContext, useEffectEvent, useLayoutEffect, useMemo, useOptimistic, useRef, useState } from 'react'
import { createPath, type Location, NavigationType, Router, UNSAFE_createBrowserHistory as createBrowserHistory, useLocation } from 'react-router'

const NextPageContext = createContext<Location | null>(null)

/**
 * The browser's addresses. While the code of a page is on its way, the former one stays, but pales and takes nothing more: what
 * is typed now would go with it. A page that gives way to another before it was seen leaves no entry in the browser's history.
 * `BrowserRouter` does neither: it keeps the next address to itself until its page is there.
 */
export function PageRouter({ children }: { children: ReactNode }) {
  const [history] = useState(() => createBrowserHistory({ v5Compat: true }))
  const [shown, show] = useState({ location: history.location, navigationType: history.action })
  const [nextPage, announcePage] = useOptimistic(shown.location)
  /** The key of a new entry, until its page is seen. */
  const unseen = useRef('')

  const follow = useEffectEvent((action: NavigationType, location: Location) => {
    // The menu may also lead back to the page that still stands there.
    const isReplaced = action === NavigationType.Replace && (!unseen.current || createPath(location) === createPath(shown.location))
    const isNew = action !== NavigationType.Pop && !isReplaced
    unseen.current = isNew ? location.key : ''
    startTransition(() => {
      announcePage(location)
      show({ location, navigationType: isNew ? NavigationType.Push : action })
    })
  })
  useLayoutEffect(() => history.listen(({ action, location }) => follow(action, location)), [history])
  useLayoutEffect(() => {
    if (shown.location.key === unseen.current) unseen.current = ''
  }, [shown])

  const isLeaving = nextPage.pathname !== shown.location.pathname
  useLayoutEffect(() => {
    document.querySelector('main')?.toggleAttribute('inert', isLeaving)
    if (!isLeaving) for (const goOn of waiting.splice(0)) goOn()
  }, [isLeaving, shown])

  const navigator = useMemo(
    () => ({ ...history, push: (...page: Parameters<typeof history.push>) => (unseen.current ? history.replace : history.push)(...page) }),
    [history],
  )

  return (
    <Router {...shown} navigator={navigator}>
      <NextPageContext value={nextPage}>{children}</NextPageContext>
    </Router>
  )
}

/** Another page has been opened, and takes the place of this one as soon as its code is there. */
export const isPageLeft = () => document.querySelector('main[inert]') !== null

const waiting: (() => void)[] = []

/** Goes on at once, unless the page was left: then as soon as it is gone, or its user has come back to it. */
export function whenPageIsDecided(goOn: () => void) {
  if (isPageLeft()) waiting.push(goOn)
  else goOn()
}

/** The address that was opened last: its page may still be on its way. */
export function useNextPage(): Location {
  const shown = useLocation()
  return useContext(NextPageContext) ?? shown
}
