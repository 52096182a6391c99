import type { ReactNode } from 'react'
import { Navigate, useParams } from 'react-router'
import { useAuth } from '../../core/AuthProvider'

interface GuardProps {
  children: ReactNode
}

export function GuestOnly({ children }: GuardProps) {
  return useAuth().isAuthenticated ? <Navigate to="/" replace /> : children
}

export function SignedIn({ children }: GuardProps) {
  return useAuth().isAuthenticated ? children : <Navigate to="/login" replace />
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
