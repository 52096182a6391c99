import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { makeProfile } from '../testing/makeProfile'
import { AuthProvider, useAuth } from './AuthProvider'
import { clearSession, setRememberMe, setSession, startImpersonation } from './session'

const fetchStub = vi.fn<typeof fetch>()
const reply = (envelope: object) => fetchStub.mockResolvedValueOnce(Response.json(envelope))
const renderAuth = () => renderHook(useAuth, { wrapper: AuthProvider }).result

beforeEach(() => {
  vi.stubGlobal('fetch', fetchStub.mockReset())
})

afterEach(() => {
  cleanup()
  clearSession()
  localStorage.clear()
})

describe('a sign-in', () => {
  it('keeps the user for as long as he wants to be remembered', async () => {
    const auth = renderAuth()
    reply({ Content: makeProfile() })
    await act(() => auth.current.login('anna@example.com', ' secret ', false, { CaptchaToken: 'solved' }))

    expect(auth.current).toMatchObject({ isAuthenticated: true, user: { UserId: 'user-1' } })
    expect(fetchStub.mock.calls[0]?.[1]?.body).toBe(
      '{"Email":"anna@example.com","Password":" secret ","RememberMe":false,"CaptchaToken":"solved"}',
    )
    expect(localStorage.getItem('velkora_auth')).toBeNull()
    expect(sessionStorage.getItem('velkora_auth')).toContain('user-1')
  })

  it.each([
    ['the words of the back end', { Content: makeProfile(), Errors: ['TOTP_REQUIRED|Введите код', 'Ещё раз'] }, 'TOTP_REQUIRED|Введите код, Ещё раз'],
    ['a general text', { Content: null, Errors: [] }, 'Ошибка входа'],
  ])('that is refused fails with %s and changes nothing for other tabs', async (_, envelope, message) => {
    setRememberMe(true)
    const auth = renderAuth()
    reply(envelope)
    await expect(auth.current.login('anna@example.com', 'wrong', false)).rejects.toThrow(message)
    expect(auth.current.isAuthenticated).toBe(false)
    expect(localStorage.getItem('velkora_remember')).toBe('true')
  })

  it('without a connection says so', async () => {
    const auth = renderAuth()
    fetchStub.mockRejectedValueOnce(new TypeError('Failed to fetch'))
    await expect(auth.current.login('anna@example.com', 'secret')).rejects.toThrow('Нет связи с сервером. Проверьте интернет')
  })
})

it('signs out at once, whatever becomes of the request', async () => {
  setSession(makeProfile())
  const auth = renderAuth()
  fetchStub.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await act(() => auth.current.logout())
  expect(auth.current.user).toBeNull()
  expect(fetchStub).toHaveBeenCalledExactlyOnceWith('/api/auth/logout', expect.objectContaining({ method: 'POST', keepalive: true }))
})

const operator = makeProfile({ UserId: 'operator', Role: 'SuperAdmin', AccountId: null })

it('lets the operator work as a user and return without a new sign-in', async () => {
  setSession(operator)
  const auth = renderAuth()
  reply({ Content: makeProfile({ AccessToken: 'user-token' }) })
  await act(() => auth.current.impersonate('user-1', () => {}))
  expect(auth.current).toMatchObject({ isImpersonating: true, isSuperAdmin: false, user: { UserId: 'user-1' } })

  await act(() => auth.current.exitImpersonate())
  expect(auth.current).toMatchObject({ isImpersonating: false, isSuperAdmin: true, user: { UserId: 'operator' } })
  expect(fetchStub).toHaveBeenCalledOnce()
})

it('lets the operator return after a page load too, when his own token is gone', async () => {
  localStorage.setItem('velkora_auth', JSON.stringify(operator))
  startImpersonation(makeProfile())
  const auth = renderAuth()
  reply({ Content: { ...operator, AccessToken: 'renewed' } })
  await act(() => auth.current.exitImpersonate())
  expect(auth.current.user).toMatchObject({ UserId: 'operator', AccessToken: 'renewed' })
})

it.each([
  ['an employee has the rights of his roles', makeProfile({ AccessRights: [10501] }), [true, false]],
  ['an administrator has every right', makeProfile({ Role: 'AccountAdmin' }), [true, true]],
  ['a guest has none', null, [false, false]],
])('%s', (_, user, rights) => {
  if (user) setSession(user)
  const auth = renderAuth()
  expect([10501, 10502].map(auth.current.hasRight)).toEqual(rights)
})
