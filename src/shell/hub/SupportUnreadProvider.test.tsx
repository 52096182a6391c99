import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../../core/AuthProvider'
import { clearSession, setSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { startHub } from '../../testing/startHub'
import { SignalRProvider, useSignalR } from './SignalRProvider'
import { SupportUnreadProvider, useSupportUnread } from './SupportUnreadProvider'

afterEach(() => act(clearSession))

it('counts anew when messages come or are read, and keeps the last number without a connection', async () => {
  const hub = await startHub()
  const connect = fetch
  const countUnread = vi.fn<() => Promise<Response>>()
  vi.stubGlobal('fetch', (address: string, init: RequestInit) => (address === '/api/support/unread-count' ? countUnread() : connect(address, init)))
  const answer = (envelope: object) => countUnread.mockResolvedValueOnce(Response.json(envelope))

  answer({ Content: 2 })
  setSession(makeProfile())
  const { result } = renderHook(() => ({ ...useSupportUnread(), ...useSignalR() }), {
    wrapper: ({ children }) => (
      <AuthProvider>
        <SignalRProvider>
          <SupportUnreadProvider>{children}</SupportUnreadProvider>
        </SignalRProvider>
      </AuthProvider>
    ),
  })
  await waitFor(() => expect(result.current).toMatchObject({ unreadCount: 2, connected: true }))

  answer({ Content: 3 })
  hub.send('SupportMessageEdited', 'thread-1', 'message-1')
  hub.send('SupportMessageAdded', { Id: 'message-2' })
  await waitFor(() => expect(result.current.unreadCount).toBe(3))
  expect(countUnread).toHaveBeenCalledTimes(2)

  countUnread.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  hub.send('SupportThreadRead', 'thread-1', false)
  await waitFor(() => expect(countUnread).toHaveBeenCalledTimes(3))
  expect(result.current.unreadCount).toBe(3)

  answer({ Errors: ['Нет доступа'] })
  act(() => result.current.refresh())
  await waitFor(() => expect(result.current.unreadCount).toBe(0))
  await hub.stop()
})
