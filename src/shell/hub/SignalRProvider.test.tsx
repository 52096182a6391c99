import { act, fireEvent, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../../core/AuthProvider'
import { clearSession, setSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { startHub } from '../../testing/startHub'
import { SignalRProvider, useSignalR, useSupportEvents } from './SignalRProvider'

const signIn = (UserId: string, AccessToken: string) => act(() => setSession(makeProfile({ UserId, AccessToken })))

let hub: Awaited<ReturnType<typeof startHub>>
const heard = vi.fn<(...event: unknown[]) => void>()

const renderSignalR = () =>
  renderHook(
    () => {
      useSupportEvents({
        onMessageAdded: (message) => heard('added', message),
        onThreadRead: (...args) => heard('read', ...args),
        onReconnected: () => heard('reconnected'),
      })
      return useSignalR()
    },
    {
      wrapper: ({ children }) => (
        <AuthProvider>
          <SignalRProvider>{children}</SignalRProvider>
        </AuthProvider>
      ),
    },
  ).result

beforeEach(async () => {
  hub = await startHub()
  heard.mockClear()
  // The hub's client tells the console of every failure.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

afterEach(async () => {
  act(clearSession)
  await hub.stop()
})

it('hears the support chat, and comes back by itself when the server restarts', async () => {
  setSession(makeProfile())
  const signalR = renderSignalR()
  await waitFor(() => expect(signalR.current.connected).toBe(true))
  hub.send('SupportMessageAdded', { Id: 'message-1' })
  hub.send('SupportThreadRead', 'thread-1', true)
  await waitFor(() => expect(heard.mock.calls).toEqual([['added', { Id: 'message-1' }], ['read', 'thread-1', true]]))

  await hub.stop()
  await waitFor(() => expect(signalR.current.connected).toBe(false))
  hub = await startHub(hub.port)
  await waitFor(() => expect(signalR.current.connected).toBe(true), { timeout: 5000 })
  expect(heard.mock.lastCall).toEqual(['reconnected'])
})

it('goes on trying while the server is out of reach', async () => {
  await hub.stop()
  setSession(makeProfile())
  const signalR = renderSignalR()
  await waitFor(() => expect(console.warn).toHaveBeenCalledWith('SignalR connect failed:', expect.any(Error)))

  hub = await startHub(hub.port)
  await waitFor(() => expect(signalR.current.connected).toBe(true), { timeout: 5000 })
  expect(heard.mock.calls).toEqual([['reconnected']])
})

it('comes back after the server has closed it in favour of other tabs, once its user returns to the page', async () => {
  setSession(makeProfile())
  const signalR = renderSignalR()
  await waitFor(() => expect(signalR.current.connected).toBe(true))
  hub.closeForGood()
  await waitFor(() => expect(signalR.current.connected).toBe(false))

  fireEvent(document, new Event('visibilitychange'))
  await waitFor(() => expect(signalR.current.connected).toBe(true))
  expect(heard.mock.calls).toEqual([['reconnected']])
})

it('keeps the connection when the token is renewed, and changes it with the user', async () => {
  const signalR = renderSignalR()
  signIn('user-1', 'token-1')
  await waitFor(() => expect(signalR.current.connected).toBe(true))
  signIn('user-1', 'token-2')
  expect(signalR.current.connected).toBe(true)
  expect(heard).not.toHaveBeenCalled()

  signIn('user-2', 'token-3')
  await waitFor(() => expect(heard).toHaveBeenCalledExactlyOnceWith('reconnected'))
  act(clearSession)
  await waitFor(() => expect(hub.openConnections.size).toBe(0))
  expect(signalR.current.connected).toBe(false)

  signIn('user-1', 'token-4')
  await waitFor(() => expect(signalR.current.connected).toBe(true))
  expect(hub.tokens).toEqual(['token-1', 'token-3', 'token-4'])
  expect(heard).toHaveBeenCalledOnce()
})
