import type { UserRoleName } from '../../../records/identity'
import { translate } from '../../i18n/translate'

export function roleLabel(role: UserRoleName | undefined): string {
  return role === 'AccountAdmin' ? translate('Администратор') : fullRoleLabel(role)
}

/** As `roleLabel`, but it tells a shop's administrator from the operator's. */
export function fullRoleLabel(role: UserRoleName | undefined): string {
  if (role === 'SuperAdmin') return translate('Суперадминистратор')
  if (role === 'AccountAdmin') return translate('Администратор аккаунта')
  return translate('Сотрудник')
}
