import type { UserProfile } from '../../records/identity'
import { getPlatformInfo } from './platform'

const profileKey = 'velkora_auth'
const rememberKey = 'velkora_remember'
const impersonationKey = 'velkora_impersonation'
/** Where earlier releases put the operator's profile while he worked as another user. */
const legacyOperatorKey = 'velkora_impersonate_original'

/** Earlier releases stored the refresh token too; it is good for one more refresh. */
type StoredProfile = Omit<UserProfile, 'AccessToken' | 'RefreshToken'> & { RefreshToken?: string | null }

interface ImpersonationSession {
  profile: StoredProfile
  token: string
}

/** This tab's user with his access token, which is never stored: a page load begins without it. */
let signedIn: UserProfile | null = null
/** The session has ended, while the page still holds what its user has typed. */
let isOver = false
/** Somebody else has signed in in this browser since, and may be looking at the page. */
let isTaken = false

const listeners = new Set<() => void>()

/** Calls the listener after every change; the returned function ends that. */
export function onSessionChange(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

function notify() {
  for (const listener of listeners) listener()
}

/** The user that this tab works as, or null. Without an access token `AccessToken` is "". */
export function getCurrentUser(): UserProfile | null {
  const impersonation = readImpersonationSession()
  if (impersonation) return withToken(impersonation.profile, impersonation.token)
  if (signedIn) return signedIn
  const stored = readStoredProfile()
  return stored && withToken(stored, '')
}

const withToken = (profile: StoredProfile, AccessToken: string): UserProfile => ({ ...profile, AccessToken, RefreshToken: null })

export const getAccessToken = () => getCurrentUser()?.AccessToken || null

/** The operator works as another user; his own sign-in stays beside it. */
export const isImpersonating = () => readImpersonationSession() !== null

export const isSessionOver = () => isOver

export const isSessionTaken = () => isTaken

/** Tells that the user's session has ended, or that it goes on. His page stays open in either case. */
export function markSessionOver(over: boolean) {
  // While somebody else is signed in, requests succeed for him, not for this page's user.
  if (isOver === over || isTaken) return
  isOver = over
  notify()
}

/** Hides the page, with all that its user has typed, until he is back. */
export function markSessionTaken() {
  if (isTaken) return
  isOver = isTaken = true
  notify()
}

export const readStoredProfile = () => readEntry<StoredProfile>(profileStorageArea, profileKey)

const readImpersonationSession = () => readEntry<ImpersonationSession>(() => sessionStorage, impersonationKey)

/** A damaged entry counts as missing, and so does everything where the browser closes its storage. */
function readEntry<Entry>(area: () => Storage, key: string): Entry | null {
  try {
    return JSON.parse(area().getItem(key) ?? 'null') as Entry | null
  } catch {
    return null
  }
}

/** Who isn't to be remembered is signed in until the tab is closed. */
function profileStorageArea(): Storage {
  return localStorage.getItem(rememberKey) === 'false' ? sessionStorage : localStorage
}

/** Signed in for whoever uses the browser, and not just for his own tab. */
export const isRemembered = ({ UserId }: UserProfile) => profileStorageArea() === localStorage && readStoredProfile()?.UserId === UserId

export function setRememberMe(remember: boolean) {
  localStorage.setItem(rememberKey, String(remember))
  mirrorToNative(rememberKey, String(remember))
}

export function setSession(user: UserProfile) {
  const stored = JSON.stringify(withoutTokens(user))
  profileStorageArea().setItem(profileKey, stored)
  mirrorToNative(profileKey, stored)
  localStorage.removeItem(legacyOperatorKey)
  signedIn = user
  isOver = isTaken = false
  notify()
}

/** For the user who is signed in already. Another account language would draw all his screens anew: it waits for the next page load. */
export function renewSession(user: UserProfile) {
  setSession(signedIn?.UserId === user.UserId ? { ...user, AccountLanguage: signedIn.AccountLanguage } : user)
}

const withoutTokens = (user: UserProfile) => ({ ...user, AccessToken: undefined, RefreshToken: undefined })

/** A sign-out, which the other tabs follow. */
export function clearSession() {
  localStorage.removeItem(profileKey)
  forgetSession()
}

/** For a session that the back end has ended. Other tabs stay as they are: something may have been typed there. */
export function dropSession() {
  // A removed entry would be a sign-out to them.
  if (localStorage.getItem(profileKey)) localStorage.setItem(profileKey, '')
  forgetSession()
}

function forgetSession() {
  sessionStorage.removeItem(profileKey)
  localStorage.removeItem(legacyOperatorKey)
  mirrorToNative(profileKey, null)
  forgetInThisTab()
}

function forgetInThisTab() {
  signedIn = null
  isOver = isTaken = false
  endImpersonation()
}

export function startImpersonation(user: UserProfile) {
  const impersonation = { profile: withoutTokens(user), token: user.AccessToken }
  sessionStorage.setItem(impersonationKey, JSON.stringify(impersonation))
  notify()
}

/** Changes what is known of the present user, such as his language, without touching his sign-in. */
export function changeProfile(change: Partial<UserProfile>) {
  const user = getCurrentUser()
  if (!user) return
  const changed = { ...user, ...change }
  if (isImpersonating()) startImpersonation(changed)
  else setSession(changed)
}

export function endImpersonation() {
  sessionStorage.removeItem(impersonationKey)
  notify()
}

export function moveLegacyProfile() {
  const profile = localStorage.getItem(legacyOperatorKey)
  if (profile === null) return
  localStorage.removeItem(legacyOperatorKey)
  profileStorageArea().setItem(profileKey, profile)
}

/**
 * Signs this tab out when its user signs out in another one. A tab without an access token joins the sign-in of another
 * tab, and one whose session is over finds out who is signed in by now: both call `restore`.
 */
export function followOtherTabs(restore: () => Promise<void>) {
  window.addEventListener('storage', async ({ storageArea, key, oldValue, newValue }) => {
    const isProfile = key === profileKey || key === null
    if (storageArea !== localStorage || !isProfile) return
    if (newValue === null) {
      const isOtherUser = signedIn && oldValue && !oldValue.includes(signedIn.UserId)
      if (!isOtherUser) forgetInThisTab()
      return
    }
    if (getAccessToken() && !isOver) return
    await restore()
    notify()
  })
  // Who isn't to be remembered leaves nothing in the common storage.
  document.addEventListener('visibilitychange', () => {
    if (isOver && !document.hidden) void restore()
  })
}

/** The phone applications keep a copy of the sign-in, because the system may empty a web view's storage. */
export async function syncNativeStorage() {
  if (!getPlatformInfo().isNative) return
  try {
    const { Preferences } = await import('@capacitor/preferences')
    const [remember, profile] = await Promise.all([Preferences.get({ key: rememberKey }), Preferences.get({ key: profileKey })])
    if (remember.value && !localStorage.getItem(rememberKey)) localStorage.setItem(rememberKey, remember.value)

    const area = profileStorageArea()
    const stored = area.getItem(profileKey)
    if (!stored && profile.value) area.setItem(profileKey, profile.value)
    if (stored && !profile.value) {
      mirrorToNative(profileKey, stored)
      mirrorToNative(rememberKey, localStorage.getItem(rememberKey))
    }
  } catch {
    // The copy is a help, not a condition: without it the user signs in again.
  }
}

function mirrorToNative(key: string, value: string | null) {
  if (!getPlatformInfo().isNative) return
  import('@capacitor/preferences')
    .then(({ Preferences }) => (value === null ? Preferences.remove({ key }) : Preferences.set({ key, value })))
    .catch(() => {})
}
