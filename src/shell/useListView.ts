import { useEffect, useState } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'
import { useNav } from './NavigationProvider'

/** As long as a list's view is kept, so are its rows. */
const KEPT_VIEWS = 20

/**
 * What a page's list is narrowed to and sorted by, with a function that changes some of it. The view belongs to the page's
 * entry in the browser's history: Back brings it back, and a list that is opened anew begins with its defaults. An entry
 * that takes the place of the present one takes over its view: the page has changed its own address, or the menu leads to a
 * page that is open already.
 */
export function useListView<View extends object>(defaults: View) {
  const { key } = useLocation()
  const navigation = useNavigationType()
  const { listViews } = useNav()
  const open = () => ({ key, view: (listViews.get(key) as View | undefined) ?? { ...defaults } })
  const [shown, setShown] = useState(open)
  if (shown.key !== key) setShown(navigation === NavigationType.Replace ? { ...shown, key } : open)

  useEffect(() => {
    // The latest comes last.
    listViews.delete(shown.key)
    listViews.set(shown.key, shown.view)
    const [oldest] = listViews.keys()
    if (oldest && listViews.size > KEPT_VIEWS) listViews.delete(oldest)
  }, [listViews, shown])

  const changeView = (change: Partial<View>) => setShown((present) => ({ key, view: { ...present.view, ...change } }))
  return [shown.view, changeView] as const
}
