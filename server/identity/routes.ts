/*
 * Binds the paths for signing in, registration, passwords, sessions, the second factor, usage
 * events and push devices to their handlers. Each entry names who may call it and, where needed,
 * options for how the call is run. The handlers live in the neighbouring modules; who is let in is
 * settled here, so a new route needs its access chosen with care.
 */
import type { CaptchaConfig, ResetTokenCheck, TotpSetup, TotpStatus, UserProfile, UserSession } from '../../records/identity'
import { anybody, operatorInPerson, user, userInPerson } from '../core/access'
import { guestLimit, limited } from '../core/attempts'
import { del, get, post } from '../core/requests'
import { showCaptchaConfig } from './captcha'
import { changePassword, forgotPassword, resetPassword, verifyResetToken } from './newPasswords'
import { registerPushDevice } from './pushDevices'
import { confirmEmail, registerAccount, resendConfirmation } from './registration'
import { disableSecondFactor, enableSecondFactor, setUpSecondFactor, showSecondFactor } from './secondFactor'
import { deleteOtherSessions, deleteSession, listSessions, refresh, signOut } from './sessions'
import { impersonate, signIn } from './signIn'
import { addUsageEvents } from './usageEvents'

/** Anybody; a limit keeps him from asking without end. */
const guest = limited(anybody, guestLimit('guest'), ({ network }) => network)

/**
 * For handlers such as registerAccount and resetPassword, which write through answerOnce and do
 * their slow hashing before it. A handler that writes through the request's tx, as confirmEmail
 * does, goes without this option.
 */
const ownTransactions = { ownTransactions: true }
/**
 * A route takes a single options object, which is why auth/refresh, needing both options, spells
 * them out together.
 */
const unlogged = { unlogged: true }

/**
 * The type argument names the content of the reply; entries without one promise none. Routes open
 * to people who aren't signed in mostly take guest, which limits them by network, while refresh,
 * logout and the captcha config take anybody and have no such limit. Whatever touches the second
 * factor asks for an operator in person.
 */
export const identityRoutes = [
  post<UserProfile>('auth/login', guest, signIn, ownTransactions),
  post<UserProfile>('auth/refresh', anybody, refresh, { ownTransactions: true, unlogged: true }),
  post('auth/logout', anybody, signOut, ownTransactions),
  post<UserProfile>('auth/impersonate/:userId', operatorInPerson, impersonate, ownTransactions),
  get<CaptchaConfig>('auth/captcha-config', anybody, showCaptchaConfig),

  post('auth/register-account', guest, registerAccount, ownTransactions),
  post('auth/confirm-email', guest, confirmEmail),
  post('auth/resend-confirmation', guest, resendConfirmation),
  post('auth/forgot-password', guest, forgotPassword),
  // Only reads.
  post<ResetTokenCheck>('auth/verify-reset-token', guest, verifyResetToken, ownTransactions),
  post('auth/reset-password', guest, resetPassword, ownTransactions),
  post('auth/change-password', userInPerson, changePassword, ownTransactions),

  get<UserSession[]>('auth/sessions', userInPerson, listSessions),
  del('auth/sessions/:sessionId', userInPerson, deleteSession),
  post('auth/sessions/end-others', userInPerson, deleteOtherSessions),

  get<TotpStatus>('auth/totp', operatorInPerson, showSecondFactor),
  post<TotpSetup>('auth/totp/setup', operatorInPerson, setUpSecondFactor),
  post('auth/totp/enable', operatorInPerson, enableSecondFactor, ownTransactions),
  post('auth/totp/disable', operatorInPerson, disableSecondFactor, ownTransactions),

  post('usage-events/batch', user, addUsageEvents, unlogged),
  post('push/register', user, registerPushDevice, unlogged),
]
