import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../../core/AuthProvider'
import { notifyBookingRequestsChanged, useNewBookingCount } from './useNewBookingCount'

const fetchStub = vi.fn<typeof fetch>()
const answer = (envelope: object) => fetchStub.mockResolvedValue(Response.json(envelope))
const pageIsHidden = vi.spyOn(document, 'hidden', 'get')

function setHidden(hidden: boolean) {
  pageIsHidden.mockReturnValue(hidden)
  document.dispatchEvent(new Event('visibilitychange'))
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetchStub.mockReset())
})

afterEach(() => {
  vi.useRealTimers()
  pageIsHidden.mockReset()
})

it('counts at once, every minute, after each change, and not while the page is hidden', async () => {
  answer({ Content: 3 })
  const { result } = renderHook(useNewBookingCount, { initialProps: 'account-1', wrapper: AuthProvider })
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(fetchStub).toHaveBeenLastCalledWith('/api/accounts/account-1/booking-requests/new-count', expect.anything())
  expect(result.current).toBe(3)

  answer({ Errors: ['Ошибка сервера'] })
  await act(() => vi.advanceTimersByTimeAsync(60_000))
  expect(fetchStub).toHaveBeenCalledTimes(2)
  expect(result.current).toBe(3)

  answer({ Content: 2 })
  await act(async () => notifyBookingRequestsChanged())
  expect(result.current).toBe(2)

  answer({ Content: 1 })
  await act(async () => setHidden(true))
  await act(() => vi.advanceTimersByTimeAsync(120_000))
  expect(fetchStub).toHaveBeenCalledTimes(3)
  await act(async () => setHidden(false))
  expect(fetchStub).toHaveBeenCalledTimes(4)
  await act(async () => setHidden(true))
  await act(async () => setHidden(false))
  expect(fetchStub).toHaveBeenCalledTimes(5)
})

it('asks nothing for those who see no booking requests', () => {
  const { result } = renderHook(useNewBookingCount, { initialProps: null, wrapper: AuthProvider })
  expect(result.current).toBe(0)
  expect(fetchStub).not.toHaveBeenCalled()
})
