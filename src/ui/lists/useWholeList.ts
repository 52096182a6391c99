import { useEffect, useMemo, useState } from 'react'
import { type Page, readPage } from '../../core/readPage'
import { useLoaded } from '../../core/useLoaded'
import { useDrawnRows } from './useDrawnRows'
import { LIST_PAGE_SIZE } from './useInfiniteList'
import { useRowChanges } from './useRowChanges'

const none: never[] = []

/** As each list was last shown, by its path: it is there at once for whoever comes back to the same view. */
const lastShown = new Map<string, { view: unknown; rows: unknown[]; drawnCount: number }>()

/**
 * A list that comes all at once, for `ListFrame`. `find` narrows and sorts it by the view, as one types; a directory without
 * filters has the view null. However many records there are, `items` holds only those that the user has scrolled to. Of a
 * long list the first rows are also asked for alone, and are there while the rest is on its way.
 */
export function useWholeList<Row extends { Id: string }, View>(
  path: string,
  failureText: string,
  view: View,
  /** Has to be defined outside the component: a new function would search anew. */
  find: (rows: Row[], view: View) => Row[],
  { isLong = false, version }: { isLong?: boolean; version?: string } = {},
) {
  const [former] = useState(() => {
    const last = lastShown.get(path)
    return last?.view === view && view instanceof Object ? last : undefined
  })
  const whole = useLoaded<Row[]>(path, failureText, { version, known: former?.rows as Row[] | undefined })
  const first = useLoaded<Page<Row>>(isLong && whole.loading ? `${path}?take=${LIST_PAGE_SIZE}` : null, failureText, { read: readPage })

  const answers = JSON.stringify(view)
  const [openedWith] = useState(answers)
  // Another view may begin with other rows.
  const start = answers === openedWith ? first.data : null
  const all = whole.data ?? start?.rows ?? none
  const total = start?.total ?? all.length
  const found = useMemo(() => find(all, view), [all, view, find])
  const { drawn, hasMore, drawMore } = useDrawnRows(found, answers, former?.drawnCount)
  const drawnCount = drawn.length
  useEffect(() => {
    if (whole.data) lastShown.set(path, { view, rows: whole.data, drawnCount })
  }, [path, view, whole.data, drawnCount])

  function changeRows(step: (rows: Row[]) => Row[]) {
    whole.setData(step)
    if (start) first.setData(({ rows, total }) => ({ rows: step(rows), total }))
  }

  return {
    /** Whatever the filters. */
    all,
    found,
    items: drawn,
    total,
    shownCount: found.length,
    foundCount: start ? total : found.length,
    answers,
    isStale: false,
    loading: whole.loading,
    loadingMore: start !== null,
    hasMore: hasMore || start !== null,
    error: whole.error,
    ...useRowChanges(answers, changeRows),
    loadMore: drawMore,
    reload: whole.reload,
    retry: whole.reload,
  }
}
