import { useEffect, useState } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'
import { useNav } from './NavigationProvider'

/**
 * What a page's list is narrowed to and sorted by, with a function that changes some of it. The view belongs to the page's
 * entry in the browser's history: Back brings it back, and a list that is opened anew begins with its defaults. An entry
 * that takes the place of the present one, because the page has changed its own address, takes over its view.
 */
export function useListView<View extends object>(defaults: View) {
  const { key } = useLocation()
  const navigation = useNavigationType()
  const { listViews } = useNav()
  const open = () => ({ key, view: { ...defaults, ...listViews.get(key) } })
  const [shown, setShown] = useState(open)
  // The menu leads to a page that is open already.
  if (shown.key !== key) setShown(navigation === NavigationType.Replace ? { ...shown, key } : open)

  useEffect(() => void listViews.set(shown.key, shown.view), [listViews, shown])

  const changeView = (change: Partial<View>) => setShown((present) => ({ key, view: { ...present.view, ...change } }))
  return [shown.view, changeView] as const
}
