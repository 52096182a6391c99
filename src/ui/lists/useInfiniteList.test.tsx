import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { UserProfile } from '../../../records/identity'
import { AuthProvider } from '../../core/AuthProvider'
import { clearSession, setSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { useInfiniteList } from './useInfiniteList'

const address = 'api/accounts/1/orders'

/** Requests that wait for their reply, the oldest first. */
const waiting: { parameters: string; resolve: (reply: Response) => void; reject: (reason: Error) => void }[] = []

let answered = 0

const fetchStub = vi.fn(
  (url: string) =>
    new Promise<Response>((resolve, reject) => {
      waiting.push({ parameters: url.replace(`/${address}?`, ''), resolve, reject })
    }),
)

beforeEach(() => {
  waiting.length = answered = 0
  vi.stubGlobal('fetch', fetchStub)
  setSession(makeProfile())
})
afterEach(() => {
  vi.unstubAllGlobals()
  clearSession()
})

const requested = () => waiting.map((request) => request.parameters)
const signIn = (known: Partial<UserProfile>) => act(() => setSession(makeProfile(known)))
const rows = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => ({ Id: String(from + index) }))
const ids = (items: { Id: string }[]) => items.map((row) => Number(row.Id))

async function answer(index: number, envelope: object) {
  await act(async () => waiting[index]?.resolve(Response.json({ Status: 200, ...envelope })))
}

type Query = Parameters<typeof useInfiniteList>[1]

const renderList = (query: Query = {}, listAddress: string | null = address) =>
  renderHook((props) => useInfiniteList(props.listAddress, props.query, 'Не удалось загрузить список'), {
    initialProps: { query, listAddress },
    wrapper: AuthProvider,
  })

it('sends what the query holds, 0 included, and nothing without an address', async () => {
  const { result, rerender } = renderList({ status: 0, search: '', type: undefined, sort: 'Дата и время' }, null)
  expect([requested(), result.current.loading]).toEqual([[], true])
  rerender({ query: { status: 0, search: '', type: undefined, sort: 'A b&' }, listAddress: address })
  expect(requested()).toEqual(['status=0&sort=A+b%26&skip=0&take=50'])
})

it('grows page by page to its end, without showing a row twice', async () => {
  const { result } = renderList()
  await answerFrom(rows(1, 120))
  expect(result.current).toMatchObject({ loading: false, hasMore: true, total: 120 })

  act(() => result.current.loadMore())
  act(() => result.current.loadMore())
  expect(requested()).toEqual(['skip=0&take=50', 'skip=49&take=51'])
  await answerFrom(rows(1, 120))
  expect(ids(result.current.items)).toEqual(ids(rows(1, 100)))
  act(() => result.current.loadMore())
  await answerFrom(rows(1, 120))
  expect(ids(result.current.items)).toEqual(ids(rows(1, 120)))
  expect(result.current).toMatchObject({ hasMore: false, loadingMore: false, total: 120 })
  expect(requested()).toHaveLength(3)
})

/** Answers as the back end does that holds these rows, until nothing more is asked. */
async function answerFrom(stored: { Id: string }[]) {
  for (; answered < waiting.length; answered++) {
    const asked = new URLSearchParams(waiting[answered]!.parameters)
    const skip = Number(asked.get('skip'))
    await answer(answered, { Content: stored.slice(skip, skip + Number(asked.get('take'))), TotalCount: stored.length })
  }
}

describe('misses no row', () => {
  const others = rows(1, 180)
  const moved = others[169]!

  it.each<[string, { Id: string }[]]>([
    ['a colleague has deleted some above', others.slice(3)],
    ['he has deleted as many as were added', [...others.slice(3), ...rows(201, 203)]],
    ['he has deleted most of them', others.slice(48)],
    ['he has deleted more than a page', others.slice(100)],
    ['he has deleted the last that are here, and added as many', [...rows(201, 220), ...others.slice(0, 80), ...others.slice(100)]],
    ['one has moved from the end to the top', [moved, ...others.filter((row) => row !== moved)]],
  ])('when %s', async (_, stored) => {
    const { result } = renderList()
    await answerFrom(others)
    act(() => result.current.loadMore())
    await answerFrom(others)
    expect(ids(result.current.items)).toEqual(ids(rows(1, 100)))
    const place = ids(result.current.items)

    while (result.current.hasMore) {
      act(() => result.current.loadMore())
      await answerFrom(stored)
      // Whoever has scrolled there stays where he is.
      if (result.current.hasMore) expect(ids(result.current.items).slice(0, 100)).toEqual(place)
    }
    expect(ids(result.current.items)).toEqual(expect.arrayContaining(ids(stored.filter((row) => others.includes(row)))))
    expect(result.current.total).toBe(result.current.items.length)
  })

  it('when its user has changed or removed some himself', async () => {
    const { result } = renderList({ status: 0 })
    await answerFrom(rows(1, 130))
    // Rows 1 to 3 get another status, row 4 is deleted.
    act(() => {
      for (const id of ['1', '2', '3']) result.current.change(id, {})
      result.current.remove('4')
    })
    while (result.current.hasMore) {
      act(() => result.current.loadMore())
      await answerFrom(rows(5, 130))
    }
    expect(ids(result.current.items)).toEqual([1, 2, 3, ...ids(rows(5, 130))])
    expect(result.current.total).toBe(129)
  })
})

it('brings back all rows with the query whose list was left, and asks for them anew', async () => {
  const query = { status: 0 }
  const former = renderList(query)
  await answerFrom(rows(1, 240))
  while (former.result.current.hasMore) {
    act(() => former.result.current.loadMore())
    await answerFrom(rows(1, 240))
  }
  former.unmount()

  const { result } = renderList(query)
  expect(ids(result.current.items)).toEqual(ids(rows(1, 240)))
  expect(requested().slice(5)).toEqual(['status=0&skip=0&take=200', 'status=0&skip=200&take=50'])
  // Meanwhile row 1 has been deleted and row 241 has come.
  await answer(6, { Content: rows(201, 241), TotalCount: 240 })
  expect(ids(result.current.items)).toEqual(ids(rows(1, 240)))
  await answer(5, { Content: rows(2, 201), TotalCount: 240 })
  expect(ids(result.current.items)).toEqual(ids(rows(2, 241)))
  expect(result.current).toMatchObject({ hasMore: false, total: 240, loading: false })
})

it('drops the replies to an earlier query', async () => {
  const { result, rerender } = renderList({ status: 'active' })
  await answer(0, { Content: rows(1, 2), TotalCount: 9 })
  act(() => result.current.loadMore())
  rerender({ query: { status: 5 }, listAddress: address })
  expect(result.current).toMatchObject({ loading: true, loadingMore: false })
  rerender({ query: { status: 'active' }, listAddress: address })

  await answer(3, { Content: rows(1, 3), TotalCount: 3 })
  await answer(2, { Content: rows(20, 29), TotalCount: 10 })
  await answer(1, { Errors: ['Поздний отказ'] })
  expect(ids(result.current.items)).toEqual([1, 2, 3])
  expect(result.current).toMatchObject({ total: 3, error: '', loading: false })
})

it('goes on loading after a refused change', async () => {
  const { result } = renderList()
  await answer(0, { Content: rows(1, 50), TotalCount: 195 })
  act(() => result.current.setRefusal('Заказ занят'))
  act(() => result.current.loadMore())
  expect(requested().at(-1)).toBe('skip=49&take=51')
  expect(result.current).toMatchObject({ refusal: 'Заказ занят', error: '' })
})

it('sends a search once the typing pauses, and counts as out of date from the first key', async () => {
  vi.useFakeTimers()
  const { result, rerender } = renderList({ search: '' })
  await answer(0, { Content: [], TotalCount: 0 })
  for (const search of ['к', 'ки', 'киа ']) rerender({ query: { search }, listAddress: address })
  expect(result.current).toMatchObject({ loading: true, isStale: true })
  expect(requested()).toHaveLength(1)
  await act(() => vi.advanceTimersByTimeAsync(300))
  expect(requested()).toEqual(['skip=0&take=50', `search=${encodeURIComponent('киа')}&skip=0&take=50`])
  vi.useRealTimers()
})

it('counts what the screen puts in and takes out', async () => {
  const { result } = renderList()
  await answer(0, { Content: rows(1, 2), TotalCount: 9 })
  act(() => result.current.put({ Id: '7' }))
  act(() => result.current.put({ Id: '2' }))
  act(() => result.current.remove('1'))
  act(() => result.current.remove('1'))
  expect(ids(result.current.items)).toEqual([7, 2])
  expect(result.current.total).toBe(9)
})

describe('after a failure', () => {
  it('keeps its rows and waits for another try', async () => {
    const { result } = renderList()
    await answer(0, { Content: rows(1, 2), TotalCount: 4 })
    act(() => result.current.loadMore())
    await answer(1, { Errors: ['Нет доступа', 'Модуль выключен'] })
    expect(result.current.error).toBe('Нет доступа, Модуль выключен')

    act(() => result.current.loadMore())
    expect(requested()).toHaveLength(2)
    act(() => result.current.retry())
    act(() => result.current.loadMore())
    await answer(2, { Content: rows(2, 4), TotalCount: 4 })
    expect(ids(result.current.items)).toEqual([1, 2, 3, 4])
  })

  it('asks again for rows that were to be loaded anew', async () => {
    const { result } = renderList()
    await answer(0, { Content: rows(1, 2), TotalCount: 4 })
    act(() => result.current.reload())
    await answer(1, { Errors: ['Ошибка сервера'] })
    expect(result.current).toMatchObject({ error: 'Ошибка сервера', isStale: false })

    act(() => result.current.retry())
    await answer(2, { Content: rows(3, 4), TotalCount: 2 })
    expect(ids(result.current.items)).toEqual([3, 4])
    expect(result.current.error).toBe('')
  })

  it('never mixes the rows of two queries', async () => {
    const { result, rerender } = renderList({ status: 'active' })
    await answer(0, { Content: rows(1, 2), TotalCount: 4 })
    rerender({ query: { status: 5 }, listAddress: address })
    await answer(1, { Errors: ['Ошибка сервера'] })

    expect(result.current).toMatchObject({ isStale: true, total: 4 })

    act(() => result.current.retry())
    expect(requested().at(-1)).toBe('status=5&skip=0&take=50')
    await answer(2, { Content: rows(8, 9), TotalCount: 2 })
    expect(ids(result.current.items)).toEqual([8, 9])
  })

  it('says so in the words of the screen and starts again on request', async () => {
    const { result } = renderList()
    await act(async () => waiting[0]?.reject(new TypeError('Failed to fetch')))
    expect(result.current).toMatchObject({ loading: false, error: 'Не удалось загрузить список' })

    act(() => result.current.retry())
    expect(result.current).toMatchObject({ loading: true, error: '' })
    await answer(1, { Content: rows(1, 1), TotalCount: 1 })
    expect(ids(result.current.items)).toEqual([1])
  })
})

it('starts again for another user and for the first token, but not for a refreshed one', async () => {
  setSession(makeProfile({ AccessToken: '' }))
  renderList()

  signIn({ AccessToken: 'first' })
  await waitFor(() => expect(requested()).toHaveLength(2))
  signIn({ AccessToken: 'refreshed' })
  expect(requested()).toHaveLength(2)
  signIn({ AccessToken: 'refreshed', UserId: 'user-2' })
  expect(requested()).toHaveLength(3)
})
