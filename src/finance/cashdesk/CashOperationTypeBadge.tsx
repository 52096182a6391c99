import { type CashOperationType, cashOperationTypeLabels } from '../../../records/finance'
import { translate } from '../../i18n/translate'
import { Badge } from '../../ui/Badge'

const cashOperationTypeTones = { 0: 'accent', 1: 'neutral', 2: 'outline' } as const

export const CashOperationTypeBadge = ({ type }: { type: CashOperationType }) => (
  <Badge tone={cashOperationTypeTones[type]}>{translate(cashOperationTypeLabels[type])}</Badge>
)
