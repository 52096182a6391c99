import {
  type Icon,
  IconActivity,
  IconBook,
  IconBuildingWarehouse,
  IconCalendar,
  IconCalendarEvent,
  IconCashBanknote,
  IconChartBar,
  IconCheckbox,
  IconClipboardList,
  IconCoins,
  IconFileText,
  IconHelmet,
  IconHome,
  IconId,
  IconInbox,
  IconLifebuoy,
  IconPackages,
  IconSettings,
  IconStack2,
  IconStethoscope,
  IconTool,
  IconTrendingUp,
  IconTruck,
  IconUser,
  IconUsers,
} from '@tabler/icons-react'
import { accessRightOf, Module, moduleCatalogue, type ModuleId, type SubModule } from '../../../records/modules'
import { useAuth } from '../../core/AuthProvider'
import { useModules } from '../../core/ModulesProvider'
import { useNextPage } from '../../core/PageRouter'
import { markForTranslation, translate } from '../../i18n/translate'
import { useDevTask } from '../devTask/DevTaskProvider'
import { useSupportUnread } from '../hub/SupportUnreadProvider'
import { useNewBookingCount } from './useNewBookingCount'

export interface SidebarItem {
  to: string
  icon: Icon
  /** Drawn by the wide sidebar, where entries of one module stand apart by their icons too. */
  wideIcon?: Icon
  label: string
  badge?: number
  emphasis?: boolean
  /** Nobody knows yet whether the shop has it: its place is kept free. */
  awaited?: boolean
  /** Opens the form for a new record of the section. */
  onAdd?: () => void
  /** An entry stands for all pages below its address, unless it is `exact`, and but for those that begin with `except`. */
  exact?: boolean
  except?: string
}

export interface SidebarGroup {
  title: string
  /** The key of its collapse flag; a group without one stays open. */
  groupKey?: string
  items: SidebarItem[]
}

/** All that the signed-in user may open, for the rail and the wide sidebar alike. */
export function useSidebarMenu() {
  const { user, isSuperAdmin, isAccountAdmin, hasRight } = useAuth()
  const { canUse, awaited } = useModules()
  const { openDialog } = useDevTask()
  const { unreadCount } = useSupportUnread()
  const { pathname } = useNextPage()
  const newBookingCount = useNewBookingCount(canUse(Module.Booking, accessRightOf(Module.Booking)) ? user?.AccountId : null)
  const accountPath = `/accounts/${user?.AccountId}`

  function mayOpen(module: ModuleId) {
    const right = accessRightOf(module)
    return Boolean(user?.AccountId) && (awaited ? hasRight(right) : canUse(module, right))
  }

  const moduleGroups = moduleCatalogue.map((group): SidebarGroup => {
    const subModules = group.subModules.filter(({ value, route }) => route && mayOpen(value))
    return {
      title: translate(group.name),
      groupKey: `mod:${group.key}`,
      items: ordersFirst(subModules).map(({ value, name, route }) => ({
        to: `${accountPath}/${route}`,
        icon: moduleIcons[value] ?? IconTool,
        wideIcon: route === 'cashdesk-report' ? IconChartBar : undefined,
        label: translate(name),
        badge: value === Module.Booking ? newBookingCount : undefined,
        emphasis: value === Module.Orders,
        awaited,
      })),
    }
  })

  const directories: SidebarGroup = {
    title: translate('Справочники'),
    groupKey: 'directories',
    items: directoryEntries
      .filter(({ requiredModule, adminOnly }) => mayOpen(requiredModule) && (isAccountAdmin || !adminOnly))
      .map(({ route, icon, label }) => ({ to: `${accountPath}/${route}`, icon, label: translate(label), awaited })),
  }

  const support: SidebarItem = { to: '/support', icon: IconLifebuoy, label: translate('Поддержка'), badge: unreadCount }
  const ownTasks: SidebarItem = { to: '/my-tasks', icon: IconCheckbox, label: translate('Доработки'), onAdd: openDialog }
  const help: SidebarGroup = isSuperAdmin
    ? { title: translate('Система'), items: operatorItems(support) }
    : { title: translate('Поддержка'), items: [support, ownTasks] }

  const home: SidebarItem = { to: '/', exact: true, icon: IconHome, label: translate('Главная') }
  const settings: SidebarItem = {
    to: isAccountAdmin ? '/settings' : '/settings?tab=notifications',
    icon: IconSettings,
    label: translate('Настройки'),
  }
  const docs: SidebarItem = { to: '/docs', icon: IconBook, label: translate('Документация') }
  const account: SidebarItem = { to: '/account', exact: true, icon: IconId, label: translate('Аккаунт') }

  const groups = [...moduleGroups, directories, help].filter((group) => group.items.length > 0)
  const foot = isSuperAdmin ? [docs] : [docs, account]

  return {
    /** The whole menu in one line, as the rail shows it. The wide sidebar arranges its parts, which follow. */
    items: [home, ...groups.flatMap((group) => group.items), settings, ...foot],
    home,
    groups,
    settings,
    foot,
    isActive: ({ to, exact, except }: SidebarItem) => {
      const [path = to] = to.split('?')
      if (exact) return pathname === path
      return pathname.startsWith(path) && !(except && pathname.startsWith(except))
    },
  }
}

export type SidebarMenu = ReturnType<typeof useSidebarMenu>

const operatorItems = (support: SidebarItem): SidebarItem[] => [
  { to: '/accounts', except: '/accounts/demo-requests', icon: IconUsers, label: translate('Аккаунты') },
  support,
  { to: '/accounts/demo-requests', icon: IconInbox, label: translate('Заявки на демо') },
  { to: '/dev-tasks', icon: IconTool, label: translate('Доработки') },
  { to: '/activity-log', icon: IconActivity, label: translate('Журнал активности') },
]

/** Work orders are what most people come for. */
const ordersFirst = (subModules: SubModule[]) =>
  subModules.toSorted((a, b) => Number(b.value === Module.Orders) - Number(a.value === Module.Orders))

const moduleIcons: Partial<Record<ModuleId, Icon>> = {
  [Module.Suppliers]: IconTruck,
  [Module.Documents]: IconFileText,
  [Module.Masters]: IconHelmet,
  [Module.Clients]: IconUser,
  [Module.Orders]: IconClipboardList,
  [Module.Booking]: IconCalendarEvent,
  [Module.Planning]: IconCalendar,
  [Module.Warehouse]: IconPackages,
  [Module.Salary]: IconCoins,
  [Module.CashDesk]: IconCashBanknote,
  [Module.Profit]: IconTrendingUp,
}

interface DirectoryEntry {
  label: string
  route: string
  icon: Icon
  requiredModule: ModuleId
  adminOnly?: boolean
}

const directoryEntries: DirectoryEntry[] = [
  {
    label: markForTranslation('Услуги'),
    route: 'services',
    icon: IconTool,
    requiredModule: Module.Orders,
  },
  {
    label: markForTranslation('Узлы диагностики'),
    route: 'diagnostic-nodes',
    icon: IconStethoscope,
    requiredModule: Module.Diagnostics,
    adminOnly: true,
  },
  {
    label: markForTranslation('Посты сервиса'),
    route: 'posts',
    icon: IconBuildingWarehouse,
    requiredModule: Module.Planning,
    adminOnly: true,
  },
  {
    label: markForTranslation('Комплексы работ'),
    route: 'service-bundles',
    icon: IconStack2,
    requiredModule: Module.Bundles,
    adminOnly: true,
  },
]
