import type { User } from '../../../records/admin'
import { translate } from '../../i18n/translate'
import { Badge } from '../../ui/Badge'

export const RoleBadge = ({ role }: { role: User['Role'] }) =>
  role === 'AccountAdmin' ? <Badge tone="accent">{translate('Админ')}</Badge> : <Badge tone="muted">{translate('Сотрудник')}</Badge>
