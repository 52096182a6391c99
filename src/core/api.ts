import type { RegistrationRequest, ResetTokenCheck, UserSession } from '../../records/identity'
import { apiClient, type PathTo } from './requests'

// What is asked of the back end in more than one place. The requests of one screen alone stand there.

/** Hooks that load by a path take that of the request: `useLoaded(getSessions.path(), …)`. */
const getFrom = <Given extends unknown[], Content>(path: (...given: Given) => PathTo<Content>) =>
  Object.assign((...given: Given) => apiClient.get(path(...given)), { path })

// Sign-in, registration and the user's own account

export const registerAccount = (registration: RegistrationRequest) => apiClient.post('api/auth/register-account', registration)
export const confirmEmail = (token: string) => apiClient.post<string>('api/auth/confirm-email', { Token: token })
export const resendConfirmation = (email: string) => apiClient.post('api/auth/resend-confirmation', { Email: email })
export const forgotPassword = (email: string) => apiClient.post('api/auth/forgot-password', { Email: email })
export const verifyResetToken = (token: string) => apiClient.post<ResetTokenCheck>('api/auth/verify-reset-token', { Token: token })
export const resetPassword = (token: string, password: string) => apiClient.post('api/auth/reset-password', { Token: token, NewPassword: password })
export const changePassword = (current: string, chosen: string) =>
  apiClient.post('api/auth/change-password', { CurrentPassword: current, NewPassword: chosen })
export const getSessions = getFrom((): PathTo<UserSession[]> => 'api/auth/sessions')
export const endSession = (sessionId: string) => apiClient.delete(`api/auth/sessions/${sessionId}`)
export const endOtherSessions = () => apiClient.post('api/auth/sessions/end-others', {})
export const deleteOwnUser = () => apiClient.delete('api/auth/me')
