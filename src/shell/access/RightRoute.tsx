import type { ReactNode } from 'react'
import { Navigate, useParams } from 'react-router'
import type { AccessRight } from '../../../records/modules'
import { useAuth } from '../../core/AuthProvider'
import { moduleOfRight } from '../../core/moduleSettings'
import { useModules } from '../../core/ModulesProvider'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { ModuleOffScreen } from './ModuleOffScreen'

/** Opens a section of the account to those who hold its right, as long as its sub-module is switched on. */
export function RightRoute({ right, children }: { right: AccessRight; children: ReactNode }) {
  const { user, isSuperAdmin, isAccountAdmin, hasRight } = useAuth()
  const { hasModule, loaded, failed, refresh } = useModules()
  const { accountId } = useParams()
  const module = moduleOfRight(right)

  if (!user) return <Navigate to="/login" replace />
  if (isSuperAdmin) return children
  if (user.AccountId !== accountId || !hasRight(right)) return <Navigate to="/" replace />
  if (!module || hasModule(module)) return children
  if (failed) {
    return (
      <EmptyState
        title={translate('Не удалось загрузить модули')}
        hint={translate('Проверьте интернет и попробуйте ещё раз.')}
        action={<Button variant="primary" onClick={refresh}>{translate('Повторить')}</Button>}
      />
    )
  }
  return loaded ? <ModuleOffScreen module={module} admin={isAccountAdmin} /> : <Skeleton rows={6} />
}
