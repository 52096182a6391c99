import type { ReactNode } from 'react'
import { Navigate, useLocation, useParams } from 'react-router'
import { useAuth } from '../../core/AuthProvider'
import { getPlatformInfo } from '../../core/platform'

interface GuardProps {
  children: ReactNode
}

export function GuestOnly({ children }: GuardProps) {
  return useAuth().isAuthenticated ? <Navigate to="/" replace /> : children
}

export function SignedIn({ children }: GuardProps) {
  return useAuth().isAuthenticated ? children : <Navigate to="/login" replace />
}

/** At "/" guests of the website find the landing page; the phone applications have none. */
export function RootGate({ landing, children }: GuardProps & { landing: ReactNode }) {
  const { pathname } = useLocation()
  const { isNative, isIos } = getPlatformInfo()
  if (useAuth().isAuthenticated) return children
  if (pathname !== '/') return <Navigate to="/login" replace />
  return isNative ? <Navigate to={isIos ? '/login' : '/register'} replace /> : landing
}

export function SuperAdminOnly({ children }: GuardProps) {
  return <SignedIn>{useAuth().isSuperAdmin ? children : <Navigate to="/" replace />}</SignedIn>
}

/** The administrators of the account in the address. */
export function AccountAdminOnly({ children }: GuardProps) {
  const { user, isSuperAdmin, isAccountAdmin } = useAuth()
  const { accountId } = useParams()
  const isAllowed = isSuperAdmin || (isAccountAdmin && user?.AccountId === accountId)
  return <SignedIn>{isAllowed ? children : <Navigate to="/" replace />}</SignedIn>
}
