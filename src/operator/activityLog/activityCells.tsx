import type { ComponentProps } from 'react'
import type { ActivityLogEntry } from '../../../records/operator'
import { translate } from '../../i18n/translate'
import { breakable } from '../../i18n/withSoftHyphens'
import { Badge } from '../../ui/Badge'
import { NoValue } from '../../ui/NoValue'
import { activityActionLabel, type ActivityActionKind, activityRoleLabel } from './activityLabels'

interface CellProps {
  entry: ActivityLogEntry
}

const activityActionStyles: Record<ActivityActionKind, ComponentProps<typeof Badge>['tone']> = {
  login: 'accent',
  logout: 'neutral',
  impersonate: 'outline',
  create: 'success',
  update: 'accent',
  delete: 'error',
  other: 'neutral',
}

export function ActivityActionBadge({ entry: { Method, Path } }: CellProps) {
  const { label, kind } = activityActionLabel(Method, Path)
  return <Badge tone={activityActionStyles[kind]}>{label}</Badge>
}

export const ActivityPath = ({ entry: { Method, Path } }: CellProps) => (
  <p dir="ltr" className="text-start font-mono text-xs break-all">
    <span className="text-muted">{Method}</span> {Path}
  </p>
)

export function ActivityUserCell({ entry: { UserName, UserEmail, UserRole, IsImpersonated } }: CellProps) {
  const role = activityRoleLabel(UserRole)
  return (
    <div className="wrap-anywhere">
      {UserName ?? UserEmail ?? <span className="text-muted">{translate('аноним')}</span>}
      {UserName && UserEmail && (
        <p className="text-xs text-muted">
          <bdi>{UserEmail}</bdi>
        </p>
      )}
      {(role || IsImpersonated) && (
        <p className="flex flex-wrap items-baseline gap-x-2 gap-y-1 text-xs text-muted">
          {breakable(role)}
          {IsImpersonated && <Badge tone="outline">{translate('под пользователем')}</Badge>}
        </p>
      )}
    </div>
  )
}

export const ActivityOriginCell = ({ entry: { IpMasked, Geo }, className }: CellProps & { className: string }) =>
  IpMasked || Geo ? (
    <span className={className}>
      <bdi className="font-mono text-xs">{IpMasked}</bdi>
      {Geo}
    </span>
  ) : (
    <NoValue />
  )
