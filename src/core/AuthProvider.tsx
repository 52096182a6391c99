import { createContext, startTransition, useContext, useEffect, useMemo, useState, type ReactNode } from 'react'
import type { LoginRequest, UserProfile } from '../../records/identity'
import type { AccessRight } from '../../records/modules'
import { translate } from '../i18n/translate'
import { apiBaseUrl, apiClient, offlineEnvelope, restoreSession } from './requests'
import {
  clearSession,
  endImpersonation,
  getCurrentUser,
  isImpersonating,
  isSessionOver,
  isSessionTaken,
  onSessionChange,
  renewSession,
  setRememberMe,
  startImpersonation,
} from './session'

interface Auth {
  /** While the operator works as another user, this is that user; all that follows speaks of him. */
  user: UserProfile | null
  isAuthenticated: boolean
  isSuperAdmin: boolean
  /** Also true for a super-administrator. */
  isAccountAdmin: boolean
  isImpersonating: boolean
  /** The user has to sign in anew, while his page stays with what he has typed. */
  isSessionOver: boolean
  /** Somebody else has signed in in another tab: until he is back, his page is hidden. */
  isSessionTaken: boolean
  hasRight: (right: AccessRight) => boolean
  login: typeof login
  logout: typeof logout
  impersonate: typeof impersonate
  exitImpersonate: typeof exitImpersonate
}

const AuthContext = createContext<Auth | null>(null)

export function useAuth(): Auth {
  const auth = useContext(AuthContext)
  if (!auth) throw new Error('useAuth must be used within AuthProvider')
  return auth
}

/** Tells every screen who is signed in and what he may do. */
export function AuthProvider({ children }: { children: ReactNode }) {
  const [session, setSessionState] = useState(readSession)
  useEffect(() => onSessionChange(() => setSessionState(readSession())), [])

  const auth = useMemo(() => describeSession(session), [session])
  return <AuthContext value={auth}>{children}</AuthContext>
}

const readSession = () => ({
  user: getCurrentUser(),
  isImpersonating: isImpersonating(),
  isSessionOver: isSessionOver(),
  isSessionTaken: isSessionTaken(),
})

function describeSession({ user, ...state }: ReturnType<typeof readSession>): Auth {
  const isSuperAdmin = user?.Role === 'SuperAdmin'
  const isAccountAdmin = isSuperAdmin || user?.Role === 'AccountAdmin'
  return {
    user,
    isAuthenticated: user !== null,
    isSuperAdmin,
    isAccountAdmin,
    ...state,
    hasRight: (right) => isAccountAdmin || Boolean(user?.AccessRights?.includes(right)),
    login,
    logout,
    impersonate,
    exitImpersonate,
  }
}

type SecondSteps = Pick<LoginRequest, 'CaptchaToken' | 'TotpCode'>

/** Fails with the back end's words, which may begin with a code such as "CAPTCHA_REQUIRED|". */
async function login(email: string, password: string, remember = true, secondSteps: SecondSteps = {}) {
  const body: LoginRequest = { Email: email, Password: password, RememberMe: remember, ...secondSteps }
  const user = await requestProfile('api/auth/login', body)
  // Other tabs read this choice too: it changes only together with the sign-in.
  setRememberMe(remember)
  renewSession(user)
}

/** The operator goes on as this user, without giving up his own sign-in. `leave` opens a page that the user may see. */
async function impersonate(userId: string, leave: () => void) {
  const user = await requestProfile(`api/auth/impersonate/${userId}`, {})
  // In one step: on the way to the other page, the operator's page would be drawn for the user, who may not see it, and
  // send him home.
  startTransition(() => {
    startImpersonation(user)
    leave()
  })
}

async function requestProfile(path: string, body: object): Promise<UserProfile> {
  const { Content, Errors } = await apiClient.post<UserProfile>(path, body).catch(offlineEnvelope)
  if (!Content || Errors?.length) throw new Error(Errors?.join(', ') || translate('Ошибка входа'))
  return Content
}

async function exitImpersonate() {
  endImpersonation()
  // After a page load in between, the operator's own token has to be fetched again.
  await restoreSession()
}

/** Signs out at once; the back end ends the session whose cookie comes along. */
async function logout() {
  clearSession()
  await fetch(`${apiBaseUrl}/api/auth/logout`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    credentials: 'include',
    keepalive: true,
    body: '{}',
  }).catch(() => {})
}
