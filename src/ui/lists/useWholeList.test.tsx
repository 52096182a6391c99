import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../../core/AuthProvider'
import { clearSession, setSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { useWholeList } from './useWholeList'

interface Booking {
  Id: string
  Status: string
}

const bookings = Array.from({ length: 120 }, (_, at): Booking => ({ Id: String(at + 1), Status: 'new' }))
const findAll = (rows: Booking[]) => rows

/** Those that wait for their reply, by path. */
let waiting: Map<string, (reply: Response) => void>
const answer = (path: string, rows: Booking[]) => act(async () => waiting.get(path)!(Response.json({ Content: rows, TotalCount: bookings.length })))

const open = (view: object) =>
  renderHook(() => useWholeList<Booking, object>('bookings', 'Не удалось загрузить', view, findAll, { isLong: true }), { wrapper: AuthProvider })

beforeEach(() => {
  waiting = new Map()
  vi.stubGlobal('fetch', (path: string) => new Promise<Response>((resolve) => waiting.set(path, resolve)))
  setSession(makeProfile())
})
afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

it('shows and changes the first rows while the rest is on its way, and all at once to whoever comes back', async () => {
  const view = { search: '' }
  const { result, unmount } = open(view)
  await answer('/bookings?take=50', bookings.slice(0, 50))
  expect(result.current).toMatchObject({ loading: true, hasMore: true, shownCount: 50, total: 120, foundCount: 120 })
  act(() => result.current.change('1', { Status: 'confirmed' }))
  expect(result.current.items[0]!.Status).toBe('confirmed')

  await answer('/bookings', [{ Id: '1', Status: 'confirmed' }, ...bookings.slice(1)])
  await waitFor(() => expect(result.current).toMatchObject({ loading: false, total: 120, foundCount: 120 }))
  act(() => result.current.loadMore())
  unmount()

  expect(open(view).result.current.items).toHaveLength(100)
  expect(open({ search: '' }).result.current.items).toHaveLength(0)
})
