import { useLocation } from 'react-router'
import type { UserProfile } from '../../../records/identity'
import { useAuth } from '../../core/AuthProvider'
import { translate } from '../../i18n/translate'

export interface SettingsNavGroup {
  title: string
  items: SettingsNavItem[]
}

export interface SettingsNavItem {
  /** May name a tab of the settings page: "/settings?tab=theme". */
  to: string
  label: string
  /** The item also stands for every page whose path begins so. */
  matchPrefix?: string
}

/** The administrative pages of the signed-in user's role. */
export function useSettingsNav() {
  const { user } = useAuth()
  const { pathname, search } = useLocation()

  const isActive = ({ to, matchPrefix }: SettingsNavItem) => {
    const [path, query] = to.split('?')
    const isOpen = path === pathname || (matchPrefix !== undefined && pathname.startsWith(matchPrefix))
    return isOpen && (!query || tabOf(query) === tabOf(search))
  }
  return { groups: user ? settingsGroups(user) : [], isActive }
}

/** The settings page opens on its first tab. */
const tabOf = (query: string) => new URLSearchParams(query).get('tab') ?? 'telegram'

function settingsGroups({ Role, AccountId }: UserProfile): SettingsNavGroup[] {
  const telegram = { to: '/settings?tab=telegram', label: translate('Telegram-бот') }
  const notifications = { to: '/settings?tab=notifications', label: translate('Оповещения') }
  const theme = { to: '/settings?tab=theme', label: translate('Тема') }
  const language = { to: '/settings?tab=language', label: translate('Язык') }
  const password = { to: '/settings?tab=password', label: translate('Пароль и сессии') }

  if (Role === 'SuperAdmin') {
    return [
      {
        title: translate('Система'),
        items: [
          { to: '/accounts', label: translate('Аккаунты'), matchPrefix: '/accounts' },
          { to: '/support', label: translate('Поддержка') },
          { to: '/accounts/demo-requests', label: translate('Заявки на демо') },
          { to: '/dev-tasks', label: translate('Доработки') },
          { to: '/activity-log', label: translate('Журнал активности') },
        ],
      },
      system(
        telegram,
        { to: '/settings?tab=smtp', label: translate('SMTP (Email)') },
        theme,
        language,
        password,
        { to: '/settings?tab=audit', label: translate('Журнал действий') },
      ),
    ]
  }
  if (!AccountId) return []
  if (Role !== 'AccountAdmin') return [system(notifications)]
  return [
    {
      title: translate('Мой аккаунт'),
      items: [
        { to: '/account', label: translate('Аккаунт') },
        { to: `/accounts/${AccountId}/documents`, label: translate('Реквизиты компании') },
      ],
    },
    {
      title: translate('Команда'),
      items: [
        { to: `/accounts/${AccountId}/users`, label: translate('Пользователи') },
        { to: `/accounts/${AccountId}/roles`, label: translate('Роли') },
        { to: `/accounts/${AccountId}/positions`, label: translate('Должности') },
      ],
    },
    system(
      { to: '/settings?tab=modules', label: translate('Модули') },
      telegram,
      notifications,
      theme,
      language,
      password,
    ),
  ]
}

const system = (...items: SettingsNavItem[]): SettingsNavGroup => ({ title: translate('Настройки системы'), items })
