import { useMemo, useState } from 'react'
import { saveAmong } from '../../core/saveAmong'
import { useLoaded } from '../../core/useLoaded'
import { useDrawnRows } from './useDrawnRows'

const none: never[] = []

/**
 * A list that comes all at once, for `ListFrame`. `find` narrows and sorts it by the view, as one types; a directory without
 * filters has the view null. However many records there are, `items` holds only those that the user has scrolled to.
 */
export function useWholeList<Row extends { Id: string }, View>(
  path: string | null,
  failureText: string,
  view: View,
  /** Has to be defined outside the component: a new function would search anew. */
  find: (rows: Row[], view: View) => Row[],
  options?: Parameters<typeof useLoaded<Row[]>>[2],
) {
  const { data, loading, error, reload, setData } = useLoaded<Row[]>(path, failureText, options)
  /** Why the last change of a row was refused. */
  const [refusal, setRefusal] = useState('')
  const all = data ?? none
  const found = useMemo(() => find(all, view), [all, view, find])
  const answers = JSON.stringify(view)
  const { drawn, hasMore, drawMore } = useDrawnRows(found, answers)

  /** After a success, an earlier refusal is no longer shown. */
  function takeIn(step: (rows: Row[]) => Row[]) {
    setRefusal('')
    setData(step)
  }

  return {
    /** Whatever the filters. */
    all,
    found,
    items: drawn,
    total: all.length,
    shownCount: found.length,
    foundCount: found.length,
    answers,
    isStale: false,
    loading,
    loadingMore: false,
    hasMore,
    error,
    refusal,
    setRefusal,
    /** A saved record takes its former place; a new one comes first. */
    put: (saved: Row) => takeIn((known) => saveAmong(known, saved)),
    change: (id: string, fields: Partial<Row>) => takeIn((known) => known.map((row) => (row.Id === id ? { ...row, ...fields } : row))),
    remove: (id: string) => takeIn((known) => known.filter((row) => row.Id !== id)),
    loadMore: drawMore,
    reload,
    retry: reload,
  }
}
