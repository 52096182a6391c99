import type { ComponentProps } from 'react'
import { DevTaskStatus, devTaskStatusLabels } from '../../records/devTasks'
import { translate } from '../i18n/translate'
import { Badge } from '../ui/Badge'

const devTaskStatusTones: Record<DevTaskStatus, ComponentProps<typeof Badge>['tone']> = {
  [DevTaskStatus.New]: 'outline',
  [DevTaskStatus.InProgress]: 'accent',
  [DevTaskStatus.Refused]: 'muted',
  [DevTaskStatus.Done]: 'solid',
}

export const DevTaskStatusBadge = ({ status }: { status: DevTaskStatus }) => (
  <Badge tone={devTaskStatusTones[status]}>{translate(devTaskStatusLabels[status])}</Badge>
)
