import type { UserRoleName } from '../../../records/identity'
import { markForTranslation } from '../../i18n/translate'

export const settingsTabLabels = {
  modules: markForTranslation('Модули'),
  telegram: markForTranslation('Telegram-бот'),
  smtp: markForTranslation('SMTP (Email)'),
  notifications: markForTranslation('Оповещения'),
  theme: markForTranslation('Тема'),
  language: markForTranslation('Язык'),
  password: markForTranslation('Пароль и сессии'),
  audit: markForTranslation('Журнал действий'),
}
export type SettingsTab = keyof typeof settingsTabLabels

/** In the order of the menu. */
export const settingsTabs: Record<UserRoleName, SettingsTab[]> = {
  SuperAdmin: ['telegram', 'smtp', 'theme', 'language', 'password', 'audit'],
  AccountAdmin: ['modules', 'telegram', 'notifications', 'theme', 'language', 'password'],
  Employee: ['notifications'],
}

/** The tab of the settings page that an address leads to. */
export function findSettingsTab(role: UserRoleName, asked: string | null): SettingsTab {
  if (role === 'Employee') return 'notifications'
  const known = role === 'SuperAdmin' ? settingsTabs.SuperAdmin : (Object.keys(settingsTabLabels) as SettingsTab[])
  return known.find((tab) => tab === asked) ?? 'telegram'
}
