import { useEffect, useEffectEvent, useState } from 'react'
import { MOST_ROWS } from '../../../records/api'
import { useAuth } from '../../core/AuthProvider'
import { outcomeOf } from '../../core/outcomeOf'
import { type Page, readPage } from '../../core/readPage'
import { type Loaded, useLoaded } from '../../core/useLoaded'
import { useDebouncedValue } from '../useDebouncedValue'
import { useRowChanges } from './useRowChanges'

export const LIST_PAGE_SIZE = 50

type ListQuery = Record<string, string | number | null | undefined>

interface Pages<Row> extends Page<Row> {
  /** The list that the rows are of. */
  path: string
  /** Where the next page begins, unless rows have come or gone since. */
  end: number
}

const none: Pages<never> = { rows: [], total: 0, path: '', end: 0 }

/** As they were last shown: whoever goes back finds the rows of his query there while they are asked for anew. */
const pagesByQuery = new WeakMap<ListQuery, Pages<{ Id: string }>>()

/**
 * The rows of a long list, loaded page by page for `ListFrame`. It starts again when the address, the query or the user
 * changes, and waits while there is no address. What is typed as `search` is sent once the typing pauses. A failure keeps
 * the rows and holds back further pages until `retry`. The view that `useListView` brings back brings its rows, too.
 * `version` has the same rows asked for again when it changes.
 */
export function useInfiniteList<Row extends { Id: string }>(
  address: string | null | undefined,
  query: ListQuery,
  failureText: string,
  { version = '' } = {},
) {
  const { user } = useAuth()
  const typed = String(query.search ?? '').trim()
  const search = useDebouncedValue(typed)
  const isTyping = search !== typed
  const path = address ? `${address}?${toParameters({ ...query, search })}` : null

  const former = pagesByQuery.get(query) as Pages<Row> | undefined
  const list: Loaded<Pages<Row>> = useLoaded(path, failureText, {
    version: `${user?.UserId} ${version}`,
    known: former?.path === path ? former : undefined,
    read: readShownPages,
  })
  const shown = list.data ?? list.former ?? none
  const { rows, total } = shown
  useEffect(() => void pagesByQuery.set(query, shown), [query, shown])

  /** The list whose next page was asked for, and why it hasn't come. */
  const [further, setFurther] = useState(nothingAsked)
  const isFurtherWanted = further.path === path && !list.pending
  const loadingMore = isFurtherWanted && !further.error
  const loading = path === null || list.pending || isTyping
  const error = list.error || (isFurtherWanted ? further.error : '')
  const hasMore = rows.length < total

  /** As many as are shown already, so that the list doesn't shrink. */
  async function readShownPages(path: string) {
    const reply = await readRows<Row>(path, 0, Math.ceil((list.data?.rows.length || 1) / LIST_PAGE_SIZE) * LIST_PAGE_SIZE)
    return { ...reply, Content: addPage({ ...none, path }, reply.Content) }
  }

  const readNext = useEffectEvent(async () => {
    const { content, error } = await outcomeOf(readOn(shown), failureText)
    function add() {
      if (!content) return
      list.setData((known) => addPage(known, content))
      const isEnd = content.skip + content.rows.length === content.total
      // Some are still missing: they have come or moved to where the user has been already.
      if (isEnd && addPage(shown, content).total < content.total) list.reload()
    }
    return { error, add }
  })
  useEffect(() => {
    if (!loadingMore) return undefined
    let isLatest = true
    void readNext().then(({ error, add }) => {
      if (!isLatest) return
      add()
      setFurther((asked) => (error ? { ...asked, error } : nothingAsked))
    })
    return () => {
      isLatest = false
    }
  }, [loadingMore])

  return {
    items: rows,
    total,
    shownCount: rows.length,
    foundCount: total,
    answers: shown.path,
    isStale: isTyping || list.data === null,
    loading,
    loadingMore,
    hasMore,
    error: loading ? '' : error,
    ...useRowChanges<Row>(shown.path, (step) => list.setData((known) => withRows(known, step(known.rows)))),
    loadMore: () => {
      if (!loading && !error && hasMore) setFurther({ path: shown.path, error: '' })
    },
    reload: list.reload,
    /** A further page is asked for again as soon as nothing holds it back. */
    retry: () => (list.error ? list.reload() : setFurther(nothingAsked)),
  }
}

const nothingAsked = { path: '', error: '' }

/** The total goes with the number of rows. */
const withRows = <Row>(pages: Pages<Row>, rows: Row[]): Pages<Row> => ({
  ...pages,
  rows,
  total: Math.max(0, pages.total + rows.length - pages.rows.length),
})

/** The page begins after `skip` rows, and may bring some that are here already. */
function addPage<Row extends { Id: string }>(pages: Pages<Row>, { rows, total, skip = 0 }: Page<Row> & { skip?: number }): Pages<Row> {
  const known = new Set(pages.rows.map(({ Id }) => Id))
  const fresh = rows.filter(({ Id }) => !known.has(Id) && known.add(Id))
  const all = [...pages.rows, ...fresh]
  const end = skip + rows.length
  const left = fresh.length > 0 ? Math.max(0, total - end) : 0
  return { ...pages, rows: all, total: all.length + left, end }
}

/**
 * Reads the rows behind those that are here. When some of these have been deleted or moved, the others have moved up: so it
 * begins with the last one, or as far before it as it takes to meet one that is here.
 */
async function readOn<Row extends { Id: string }>({ path, rows, end }: Pages<Row>) {
  const known = new Set(rows.map(({ Id }) => Id))
  for (let back = 1; ; back *= 10) {
    const skip = Math.max(0, end - back)
    const reply = await readRows<Row>(path, skip, end - skip + LIST_PAGE_SIZE)
    const [first] = reply.Content.rows
    if (reply.Errors?.length || !skip || (first && known.has(first.Id))) return { ...reply, Content: { ...reply.Content, skip } }
  }
}

/** What is missing or empty stays out; 0 is a value. */
function toParameters(query: ListQuery): string {
  const given = Object.entries(query).flatMap(([name, value]) => (value == null || value === '' ? [] : [[name, String(value)]]))
  return given.length > 0 ? `${new URLSearchParams(given)}&` : ''
}

/** Refused as a whole if a part of them is. */
async function readRows<Row>(path: string, skip: number, count: number) {
  const starts = Array.from({ length: Math.ceil(count / MOST_ROWS) }, (_, at) => at * MOST_ROWS)
  const replies = await Promise.all(starts.map((start) => readPage<Row>(`${path}skip=${skip + start}&take=${Math.min(count - start, MOST_ROWS)}`)))
  const last = replies.at(-1)!
  return { ...(replies.find(({ Errors }) => Errors?.length) ?? last), Content: { rows: replies.flatMap(({ Content }) => Content.rows), total: last.Content.total } }
}
