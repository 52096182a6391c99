import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { Activity } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeProfile } from '../testing/makeProfile'
import { AuthProvider } from './AuthProvider'
import { apiClient } from './requests'
import { clearSession, setSession } from './session'
import { useLoaded } from './useLoaded'

const fetchStub = vi.fn<typeof fetch>()
/** Answers the oldest waiting request for the path. */
const waiting: { path: string; answer: (reply: Response) => void }[] = []
async function answer(path: string, envelope: object) {
  const index = waiting.findIndex((request) => request.path === path)
  await act(async () => waiting.splice(index, 1)[0]?.answer(Response.json(envelope)))
}

const renderLoaded = (initialPath: string | null) =>
  renderHook((path) => useLoaded<string>(path, 'Не удалось загрузить'), { initialProps: initialPath, wrapper: AuthProvider })

beforeEach(() => {
  waiting.length = 0
  fetchStub.mockReset().mockImplementation((path) => new Promise((resolve) => waiting.push({ path: String(path), answer: resolve })))
  vi.stubGlobal('fetch', fetchStub)
  setSession(makeProfile())
})

afterEach(() => {
  cleanup()
  clearSession()
})

it('shows what the path answers, never what a former one did', async () => {
  const { result, rerender } = renderLoaded('february')
  expect(result.current).toMatchObject({ data: null, loading: true, error: '' })
  await answer('/february', { Content: 'sum of February' })
  expect(result.current).toMatchObject({ data: 'sum of February', loading: false })

  rerender('march')
  expect(result.current).toMatchObject({ data: null, loading: true })
  rerender('april')
  await answer('/april', { Content: 'sum of April' })
  await answer('/march', { Content: 'sum of March' })
  expect(result.current).toMatchObject({ data: 'sum of April', loading: false })

  rerender('may')
  await answer('/may', { Errors: ['Нет доступа'] })
  expect(result.current).toMatchObject({ data: null, loading: false, error: 'Нет доступа' })
  rerender(null)
  expect(result.current).toMatchObject({ data: null, loading: false, error: '' })
})

it('asks the same path again when its version changes, and keeps what is there until the latest reply, or a failure', async () => {
  const { result, rerender } = renderHook(({ version }) => useLoaded<string>('history', 'Не удалось загрузить', { version }), {
    initialProps: { version: 'monday' },
    wrapper: AuthProvider,
  })
  await answer('/history', { Content: 'one entry' })
  rerender({ version: 'tuesday' })
  expect(result.current).toMatchObject({ data: 'one entry', pending: true, loading: false })
  act(() => result.current.reload())
  await answer('/history', { Content: 'late' })
  expect(result.current).toMatchObject({ data: 'one entry', pending: true })
  await answer('/history', { Content: 'two entries' })
  expect(result.current).toMatchObject({ data: 'two entries', pending: false })

  act(() => result.current.reload())
  await answer('/history', { Errors: ['Нет доступа'] })
  expect(result.current).toMatchObject({ data: 'two entries', error: 'Нет доступа' })
})

it('never lets a reply that was under way undo what the user has added', async () => {
  const { result } = renderLoaded('masters')
  act(() => result.current.setData((known) => `${known}, Pavel`))
  await answer('/masters', { Content: 'Ivan' })
  await answer('/masters', { Content: 'Ivan, Pavel' })
  expect(result.current.data).toBe('Ivan, Pavel')

  act(() => result.current.reload())
  act(() => result.current.setData((known) => `${known}, Oleg`))
  expect(result.current.data).toBe('Ivan, Pavel, Oleg')
  await answer('/masters', { Content: 'Ivan, Pavel' })
  expect(result.current).toMatchObject({ data: 'Ivan, Pavel, Oleg', pending: true })
  await answer('/masters', { Content: 'Ivan, Pavel, Oleg' })
  expect(result.current).toMatchObject({ data: 'Ivan, Pavel, Oleg', pending: false })
})

it('loads nothing until it has a path', async () => {
  const { result, rerender } = renderLoaded(null)
  expect(result.current).toMatchObject({ data: null, loading: false })
  rerender('first')
  expect(result.current.loading).toBe(true)
  expect(fetchStub).toHaveBeenCalledOnce()
})

it('loads again when a token arrives, not when it is renewed: what is typed stays', async () => {
  setSession(makeProfile({ AccessToken: '' }))
  renderLoaded('first')
  const counts = ['token-1', 'token-2'].map((AccessToken) => {
    act(() => setSession(makeProfile({ AccessToken })))
    return fetchStub.mock.calls.length
  })
  expect(counts).toEqual([2, 2])
})

it('says why nothing came, and tries again when asked to', async () => {
  const { result } = renderLoaded('first')
  await answer('/first', { Errors: ['Нет доступа', 'Совсем'] })
  expect(result.current).toMatchObject({ loading: false, error: 'Нет доступа, Совсем' })

  fetchStub.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  act(() => result.current.reload())
  expect(result.current).toMatchObject({ loading: true, error: '' })
  await waitFor(() => expect(result.current.error).toBe('Не удалось загрузить'))

  act(() => result.current.reload())
  await answer('/first', { Content: 'one' })
  expect(result.current).toMatchObject({ data: 'one', error: '' })
})

it('asks again for what was missing when a hidden screen comes back, not for what it has', async () => {
  let mode: 'visible' | 'hidden' = 'visible'
  const { rerender } = renderHook(() => useLoaded<string>('first', 'Не удалось загрузить'), {
    wrapper: ({ children }) => (
      <AuthProvider>
        <Activity mode={mode}>{children}</Activity>
      </AuthProvider>
    ),
  })
  const reopen = () => {
    mode = 'hidden'
    rerender()
    mode = 'visible'
    rerender()
  }

  await answer('/first', { Errors: ['Нет доступа'] })
  reopen()
  expect(fetchStub).toHaveBeenCalledTimes(2)
  await answer('/first', { Content: 'one' })
  reopen()
  expect(fetchStub).toHaveBeenCalledTimes(2)
})

const orders = 'api/accounts/1/auto-service-orders'
const order = `${orders}/01a2d26d-3fbb-73c4-aefb-1982f2eb1075`
it.each([
  ['a new record', 'post', `${order}/deposits`, `${order}/deposits`, 2],
  ['a deleted one', 'delete', `${order}/photos/${crypto.randomUUID()}`, `${order}/photos?kind=defect`, 2],
  ['one that was changed', 'post', `api/accounts/1/warehouse-parts/${crypto.randomUUID()}/writeoff`, 'api/accounts/1/warehouse-parts', 2],
  ['the record around it', 'post', `${order}/deposits`, order, 1],
  ['a record that is being edited', 'put', order, order, 1],
] as const)('asks again after a lost reply that concerned %s: %s %s, with %s on the screen', async (_title, method, changed, shown, asked) => {
  renderHook(() => useLoaded<string>(shown, ''), { wrapper: AuthProvider })
  await answer(`/${shown}`, { Content: 'former' })
  fetchStub.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await act(() => apiClient[method](changed).catch(() => null))
  expect(fetchStub.mock.calls.filter(([path, request]) => path === `/${shown}` && request?.method === 'GET')).toHaveLength(asked)
})
