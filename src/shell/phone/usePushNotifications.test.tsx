import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { BrowserRouter } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../../core/AuthProvider'
import { clearSession, setSession } from '../../core/session'
import { emulatePhone } from '../../testing/emulatePhone'
import { makeProfile } from '../../testing/makeProfile'
import { usePushNotifications } from './usePushNotifications'

const listeners: Record<string, (event: object) => void> = {}
const plugins = {
  PushNotifications: {
    checkPermissions: () => ({ receive: 'prompt' }),
    requestPermissions: vi.fn(),
    register: () => listeners.registration?.({ value: 'device-1' }),
    addListener: ({ eventName }: { eventName: string }, listener: (event: object) => void) => {
      listeners[eventName] = listener
    },
    removeListener: () => {},
  },
}
const { requestPermissions } = plugins.PushNotifications
const tapNotification = (type: string) => act(async () => listeners.pushNotificationActionPerformed?.({ notification: { data: { type } } }))

// A plugin finds its native side only when it is loaded.
emulatePhone('android', plugins)
await import('@capacitor/push-notifications')

const fetchStub = vi.fn<typeof fetch>()
const registrations = () => fetchStub.mock.calls.map(([path, init]) => [path, init?.body])
const registration = ['/api/push/register', '{"Token":"device-1","Platform":"android"}']

const wrapper = ({ children }: { children: ReactNode }) => (
  <BrowserRouter>
    <AuthProvider>{children}</AuthProvider>
  </BrowserRouter>
)

/** Returns what closes the shell again. */
async function openShell(UserId = 'user-1') {
  setSession(makeProfile({ UserId }))
  const { unmount } = renderHook(usePushNotifications, { wrapper })
  await act(() => vi.advanceTimersByTimeAsync(300))
  return unmount
}

beforeEach(() => {
  vi.useFakeTimers()
  emulatePhone('android', plugins)
  requestPermissions.mockReset().mockReturnValue({ receive: 'granted' })
  vi.stubGlobal('fetch', fetchStub.mockReset().mockImplementation(async () => Response.json({})))
  history.replaceState(null, '', '/')
})

afterEach(() => {
  act(clearSession)
  localStorage.clear()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

it('makes the device known to the back end, once for each user', async () => {
  for (const userId of ['user-1', 'user-1', 'user-2']) {
    const closeShell = await openShell(userId)
    closeShell()
  }
  expect(registrations()).toEqual([registration, registration])
})

it('tries again later when the back end has refused the device', async () => {
  fetchStub.mockResolvedValueOnce(Response.json({ Errors: ['Token обязателен'] }))
  const closeShell = await openShell()
  closeShell()
  await openShell()
  expect(registrations()).toEqual([registration, registration])
})

it('registers nothing when the user wants no notifications', async () => {
  requestPermissions.mockReturnValue({ receive: 'denied' })
  await openShell()
  expect(requestPermissions).toHaveBeenCalledOnce()
  expect(fetchStub).not.toHaveBeenCalled()
})

it('opens what a tapped notification speaks of', async () => {
  await openShell()
  await tapNotification('news')
  expect(location.pathname).toBe('/')
  await tapNotification('support')
  expect(location.pathname).toBe('/support')
})

it('in a browser asks for nothing, but opens the page that still waits', async () => {
  vi.unstubAllGlobals()
  localStorage.setItem('velkora_push_pending_link', '/support')
  await openShell()
  expect(requestPermissions).not.toHaveBeenCalled()
  expect(location.pathname).toBe('/support')
  expect(localStorage.getItem('velkora_push_pending_link')).toBeNull()
})
