import { translate } from '../../i18n/translate'
import { Select } from '../forms/inputs'

export type ActiveChoice = 'all' | 'active' | 'inactive'

interface ActiveFilterProps {
  value: ActiveChoice
  onChange: (value: ActiveChoice) => void
  className?: string
}

/** Finds those who may sign in, or those who no longer may. */
export const ActiveFilter = ({ value, onChange, className }: ActiveFilterProps) => (
  <Select compact aria-label={translate('Статус')} value={value} onChange={({ target }) => onChange(target.value as ActiveChoice)} className={className}>
    <option value="all">{translate('Все статусы')}</option>
    <option value="active">{translate('Активные')}</option>
    <option value="inactive">{translate('Деактивированные')}</option>
  </Select>
)
