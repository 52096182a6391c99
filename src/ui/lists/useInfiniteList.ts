import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { ApiResponse } from '../../../records/api'
import { useAuth } from '../../core/AuthProvider'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'

export const LIST_PAGE_SIZE = 50

type ListQuery = Record<string, string | number | null | undefined>

interface Page<Row> {
  rows: Row[]
  /** On all pages. */
  total: number
}

/**
 * The rows of a long list, loaded page by page. It starts again when the address, the query or the user changes, and
 * waits while there is no address. A failure keeps the rows and holds back further pages until `retry` or `setError('')`.
 * Who takes a row out lowers `total` as well.
 */
export function useInfiniteList<Row extends { Id: string }>(address: string | null | undefined, query: ListQuery, failureText: string) {
  const { user } = useAuth()
  const [items, setItems] = useState<Row[]>([])
  const [total, setTotal] = useState(0)
  const [error, setError] = useState('')
  const [loadingMore, setLoadingMore] = useState(false)
  const [reloads, setReloads] = useState(0)
  /** The list whose first page has been answered. */
  const [answered, setAnswered] = useState('')
  /** The list that the rows belong to: after a failed start, still the former one. */
  const [shownList, setShownList] = useState('')
  /** Rises with every start: replies to earlier requests are dropped. */
  const generation = useRef(0)
  /** The rows as the last page has left them, and where the next one begins if none has changed since. */
  const loaded = useRef<{ rows: Row[]; end: number }>({ rows: [], end: 0 })

  const parameters = toParameters(query)
  // A refreshed token is no reason to start again; the first one is.
  const wanted = JSON.stringify([address, parameters, user?.UserId, Boolean(user?.AccessToken), reloads])
  const loading = answered !== wanted
  const hasMore = items.length < total

  /** `former` are the rows that the page goes on from. */
  function loadPage(list: string, former: Row[]) {
    const asked = generation.current
    const skip = former.length > 0 ? findNextSkip(former) : 0
    const path = `${address}?${parameters}skip=${skip}&take=${LIST_PAGE_SIZE}`
    void outcomeOf(apiClient.get<Row[]>(path).then(toPage), failureText).then((page) => {
      if (asked !== generation.current) return
      if (page.content) {
        showPage(page.content, skip, former)
        setShownList(list)
      }
      setError(page.error)
      setAnswered(list)
      setLoadingMore(false)
    })
  }

  /** A row that was changed or removed may have left its place: those behind it have moved up. */
  function findNextSkip(former: Row[]) {
    const unchanged = new Set(former)
    const changes = loaded.current.rows.filter((row) => !unchanged.has(row)).length
    return Math.max(0, loaded.current.end - changes)
  }

  function showPage({ rows, total: counted }: Page<Row>, skip: number, former: Row[]) {
    // Changed rows, and rows that were added meanwhile, bring known ones onto the next page.
    const known = new Set(former.map((row) => row.Id))
    const fresh = rows.filter((row) => !known.has(row.Id))
    const end = skip + rows.length
    loaded.current = { rows: [...former, ...fresh], end }
    setItems((shown) => (former.length > 0 ? [...shown, ...fresh] : fresh))
    setTotal(known.size + fresh.length + (rows.length > 0 ? Math.max(0, counted - end) : 0))
  }

  const start = useEffectEvent((list: string) => {
    generation.current += 1
    if (address) loadPage(list, [])
  })
  useEffect(() => start(wanted), [wanted])

  function loadMore() {
    if (loading || loadingMore || !hasMore || error) return
    setLoadingMore(true)
    loadPage(wanted, shownList === wanted ? items : [])
  }

  const reload = useCallback(() => setReloads((count) => count + 1), [])

  /** For after a failure. A further page is asked for again as soon as nothing holds it back. */
  const retry = () => (shownList === wanted ? setError('') : reload())

  return {
    items,
    setItems,
    total,
    setTotal,
    loading,
    loadingMore: loadingMore && !loading,
    hasMore,
    error: loading ? '' : error,
    setError,
    loadMore,
    reload,
    retry,
  }
}

/** What is missing or empty stays out; 0 is a value. */
function toParameters(query: ListQuery): string {
  const given = Object.entries(query).flatMap(([name, value]) => (value == null || value === '' ? [] : [[name, String(value)]]))
  return given.length > 0 ? `${new URLSearchParams(given)}&` : ''
}

function toPage<Row>({ Content, TotalCount, ...reply }: ApiResponse<Row[]>): ApiResponse<Page<Row>> {
  const rows = Content ?? []
  return { ...reply, Content: { rows, total: TotalCount ?? rows.length } }
}
