import { IconSettings } from '@tabler/icons-react'
import { useEffectEvent, useLayoutEffect } from 'react'
import { Link } from 'react-router'
import { translate } from '../../i18n/translate'
import { bringIntoView } from '../../ui/bringIntoView'
import { Kicker } from '../../ui/Card'
import type { SettingsNavGroup, SettingsNavItem } from '../settings/useSettingsNav'
import { SETTINGS_GROUP_KEY, useSidebarCollapse } from './SidebarCollapseProvider'
import { FoldChevron } from './SidebarGroupHeader'
import { sidebarEntryClass, sidebarIconClass } from './SidebarLink'

interface SidebarSettingsMenuProps {
  groups: SettingsNavGroup[]
  isActive: (item: SettingsNavItem) => boolean
}

/** The administrative pages below one entry. It opens by itself when the user arrives at one of them. */
export function SidebarSettingsMenu({ groups, isActive }: SidebarSettingsMenuProps) {
  const { isCollapsed, toggle } = useSidebarCollapse()
  const open = !isCollapsed(SETTINGS_GROUP_KEY)
  const currentPage = groups.flatMap((group) => group.items).find(isActive)?.to

  const unfold = useEffectEvent(() => {
    if (!open) toggle(SETTINGS_GROUP_KEY)
  })
  useLayoutEffect(() => {
    if (currentPage) unfold()
  }, [currentPage])

  return (
    <>
      <button
        type="button"
        aria-expanded={open}
        aria-controls="sidebar-settings-submenu"
        onClick={() => toggle(SETTINGS_GROUP_KEY)}
        className={sidebarEntryClass(Boolean(currentPage) && !open)}
      >
        <IconSettings size={18} stroke={1.75} className={sidebarIconClass(Boolean(currentPage))} />
        <span className="grow truncate text-start">{translate('Настройки')}</span>
        <FoldChevron open={open} size={16} />
      </button>
      {open && (
        <nav
          id="sidebar-settings-submenu"
          ref={bringIntoView}
          aria-label={translate('Разделы настроек')}
          className="ms-5 border-s border-line ps-3 *:not-first:mt-2"
        >
          {groups.map(({ title, items }) => (
            <div key={title}>
              {groups.length > 1 && <Kicker className="px-3 py-0.5">{title}</Kicker>}
              {items.map((item) => (
                <SubmenuLink key={item.to} item={item} active={isActive(item)} />
              ))}
            </div>
          ))}
        </nav>
      )}
    </>
  )
}

function SubmenuLink({ item, active }: { item: SettingsNavItem; active: boolean }) {
  return (
    <Link to={item.to} aria-current={active ? 'page' : undefined} className={sidebarEntryClass(active)}>
      <span className="min-w-0 leading-tight wrap-break-word">{item.label}</span>
    </Link>
  )
}
