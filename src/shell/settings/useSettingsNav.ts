import type { UserProfile } from '../../../records/identity'
import { useAuth } from '../../core/AuthProvider'
import { useNextPage } from '../../core/PageRouter'
import { translate } from '../../i18n/translate'
import { settingsTabLabels, settingsTabs } from './settingsTabs'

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
  const { pathname, search } = useNextPage()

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
  const system = {
    title: translate('Настройки системы'),
    items: settingsTabs[Role].map((tab) => ({ to: `/settings?tab=${tab}`, label: translate(settingsTabLabels[tab]) })),
  }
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
      system,
    ]
  }
  if (!AccountId) return []
  if (Role !== 'AccountAdmin') return [system]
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
    system,
  ]
}
