import { type ModuleId, moduleName } from '../../../records/modules'
import { getModuleSettings } from '../../core/api'
import { useAuth } from '../../core/AuthProvider'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { LinkButton } from '../../ui/buttons/Button'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { Skeleton } from '../../ui/feedback/Skeleton'

interface ModuleOffScreenProps {
  module: ModuleId
  /** Administrators learn how to get the section back. */
  admin: boolean
}

/** Stands in place of a section whose sub-module the account has switched off, or was never granted. */
export function ModuleOffScreen({ module, admin }: ModuleOffScreenProps) {
  if (admin) return <WayBack module={module} />
  return (
    <EmptyState
      title={translate('Раздел выключен администратором')}
      hint={translate('Обратитесь к администратору сервиса.')}
    />
  )
}

const outOfReach = 'out of reach'

function WayBack({ module }: { module: ModuleId }) {
  const { user } = useAuth()
  const { data, loading, error } = useLoaded(getModuleSettings.path(user?.AccountId ?? ''), outOfReach)
  const name = translate(moduleName(module))
  if (loading) return <Skeleton rows={3} />

  // Without an answer the settings are offered: there he sees for himself.
  const isGranted = error === outOfReach || data?.some((setting) => setting.Module === module && setting.IsAvailable)
  return isGranted ? (
    <EmptyState
      title={translate('Модуль «{name}» выключен', { name })}
      hint={translate('Включите его в настройках — раздел и данные вернутся.')}
      action={
        <LinkButton variant="primary" to="/settings?tab=modules">
          {translate('Включить в настройках')}
        </LinkButton>
      }
    />
  ) : (
    <EmptyState
      title={translate('Модуль «{name}» не подключён', { name })}
      hint={translate('Этот модуль подключает поддержка.')}
      action={
        <LinkButton variant="primary" to="/support">
          {translate('Написать в поддержку')}
        </LinkButton>
      }
    />
  )
}
