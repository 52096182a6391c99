import { useEffect, useState } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'
import { useNav } from './NavigationProvider'

/** As long as a list's view is kept, so are its rows. */
const KEPT_VIEWS = 20

/**
 * What a page's list is narrowed to and sorted by, with a function that changes some of it. The view belongs to the page's
 * entry in the browser's history: Back brings it back, and a list that is opened anew begins with its defaults. An entry
 * that takes the place of the present one, because the page has changed its own address, takes over its view.
 */
export function useListView<View extends object>(defaults: View) {
  const { key, pathname, search } = useLocation()
  const address = pathname + search
  const navigation = useNavigationType()
  const { listViews } = useNav()
  const open = () => ({ key, address, view: (listViews.get(key) as View | undefined) ?? { ...defaults } })
  const [shown, setShown] = useState(open)
  // The menu leads to a page that is open already: that replaces its entry, too, but by the same address.
  if (shown.key !== key) setShown(navigation === NavigationType.Replace && shown.address !== address ? { ...shown, key, address } : open)

  useEffect(() => {
    // The latest comes last.
    listViews.delete(shown.key)
    listViews.set(shown.key, shown.view)
    const [oldest] = listViews.keys()
    if (oldest && listViews.size > KEPT_VIEWS) listViews.delete(oldest)
  }, [listViews, shown])

  const changeView = (change: Partial<View>) => setShown((present) => ({ key, address, view: { ...present.view, ...change } }))
  return [shown.view, changeView] as const
}
