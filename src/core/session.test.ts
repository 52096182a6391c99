import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { emulatePhone } from '../testing/emulatePhone'
import { makeProfile } from '../testing/makeProfile'
import {
  changeProfile,
  clearSession,
  dropSession,
  endImpersonation,
  followOtherTabs,
  getAccessToken,
  getCurrentUser,
  isImpersonating,
  moveLegacyProfile,
  onSessionChange,
  setRememberMe,
  setSession,
  startImpersonation,
  syncNativeStorage,
} from './session'

const operator = makeProfile({ UserId: 'operator', Role: 'SuperAdmin', AccountId: null, AccessToken: 'operator-token' })
const storedIn = (area: Storage) => area.getItem('velkora_auth')

/** The browser tells a tab of the changes that others make to their common storage. */
function changeElsewhere(change: () => void) {
  const oldValue = storedIn(localStorage)
  change()
  const newValue = storedIn(localStorage)
  window.dispatchEvent(new StorageEvent('storage', { storageArea: localStorage, key: 'velkora_auth', oldValue, newValue }))
}
const signInElsewhere = (UserId: string) => changeElsewhere(() => localStorage.setItem('velkora_auth', JSON.stringify(makeProfile({ UserId }))))
const signOutElsewhere = () => changeElsewhere(() => localStorage.removeItem('velkora_auth'))

afterEach(() => {
  clearSession()
  localStorage.clear()
  vi.unstubAllGlobals()
})

it('remembers the user in the browser or only in the tab, and never his token', () => {
  setSession(operator)
  expect(storedIn(localStorage)).toContain('"UserId":"operator"')
  expect(storedIn(localStorage)).not.toContain('operator-token')
  clearSession()

  setRememberMe(false)
  setSession(operator)
  expect([storedIn(localStorage), storedIn(sessionStorage)]).toEqual([null, expect.any(String)])
})

it('keeps the operator signed in while he works as another user', () => {
  setSession(operator)
  startImpersonation(makeProfile({ AccessToken: 'user-token' }))
  expect(getCurrentUser()).toMatchObject({ UserId: 'user-1', AccessToken: 'user-token' })
  expect(storedIn(localStorage)).toContain('"UserId":"operator"')

  endImpersonation()
  expect([getCurrentUser()?.UserId, getAccessToken()]).toEqual(['operator', 'operator-token'])
})

it('takes a change of the profile for the present user alone, with his token as it is', () => {
  setSession(operator)
  startImpersonation(makeProfile({ AccessToken: 'user-token' }))
  changeProfile({ AccountLanguage: 'kk' })
  expect(getCurrentUser()).toMatchObject({ UserId: 'user-1', AccountLanguage: 'kk', AccessToken: 'user-token' })
  endImpersonation()
  expect(getCurrentUser()).toEqual(operator)
})

it('takes damaged entries for missing ones', () => {
  localStorage.setItem('velkora_auth', '{"UserId":')
  sessionStorage.setItem('velkora_impersonation', 'damaged')
  expect([getCurrentUser(), isImpersonating()]).toEqual([null, false])
})

it("puts back the operator's profile of an earlier release", () => {
  localStorage.setItem('velkora_auth', JSON.stringify(makeProfile()))
  localStorage.setItem('velkora_impersonate_original', JSON.stringify(operator))
  moveLegacyProfile()
  expect(getCurrentUser()?.UserId).toBe('operator')
  expect(localStorage.getItem('velkora_impersonate_original')).toBeNull()
})

describe('another tab', () => {
  const restore = vi.fn(async () => setSession(makeProfile({ UserId: 'from the cookie' })))
  followOtherTabs(restore)

  it('that signs out takes this one along, impersonation included', () => {
    setSession(operator)
    startImpersonation(makeProfile())
    const onChange = vi.fn()
    const unsubscribe = onSessionChange(onChange)
    signOutElsewhere()
    unsubscribe()
    expect(getCurrentUser()).toBeNull()
    expect(onChange).toHaveBeenCalledOnce()
  })

  it('that signs in takes along only a tab without a token', async () => {
    signInElsewhere('user-2')
    await vi.waitFor(() => expect(getCurrentUser()?.UserId).toBe('from the cookie'))

    signInElsewhere('user-2')
    expect(restore).toHaveBeenCalledOnce()
    expect(getCurrentUser()).toMatchObject({ UserId: 'from the cookie', AccessToken: 'token-1' })
  })

  it('takes along neither another user who signs out nor a session that has ended by itself', () => {
    setSession(makeProfile())
    signInElsewhere('user-2')
    signOutElsewhere()
    expect(getCurrentUser()?.UserId).toBe('user-1')

    // What a tab leaves in the storage when it finds its session ended.
    setSession(makeProfile())
    dropSession()
    const left = storedIn(localStorage)
    setSession(makeProfile())
    changeElsewhere(() => localStorage.setItem('velkora_auth', left!))
    expect(getCurrentUser()?.UserId).toBe('user-1')
  })
})

describe('in a phone application', () => {
  const preferences = new Map<string, string>()

  beforeEach(() => {
    preferences.clear()
    emulatePhone('android', {
      Preferences: {
        get: ({ key }: { key: string }) => ({ value: preferences.get(key) ?? null }),
        set: ({ key, value }: { key: string; value: string }) => preferences.set(key, value),
        remove: ({ key }: { key: string }) => preferences.delete(key),
      },
    })
  })

  it('a sign-in outlives an emptied web view, and a sign-out ends both', async () => {
    setRememberMe(false)
    setSession(makeProfile())
    await vi.waitFor(() => expect(preferences.size).toBe(2))
    localStorage.clear()
    sessionStorage.clear()

    await syncNativeStorage()
    expect(localStorage.getItem('velkora_remember')).toBe('false')
    expect(storedIn(sessionStorage)).toContain('"UserId":"user-1"')

    clearSession()
    await vi.waitFor(() => expect([...preferences.keys()]).toEqual(['velkora_remember']))
  })

  it('a sign-in older than the copy is copied', async () => {
    localStorage.setItem('velkora_auth', '{"UserId":"user-1"}')
    await syncNativeStorage()
    await vi.waitFor(() => expect(preferences.get('velkora_auth')).toBe('{"UserId":"user-1"}'))
  })
})
