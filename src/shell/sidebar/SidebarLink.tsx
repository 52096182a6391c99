import { IconPlus } from '@tabler/icons-react'
import { Link } from 'react-router'
import { translate } from '../../i18n/translate'
import { CountBadge } from './CountBadge'
import type { SidebarItem } from './useSidebarMenu'

type SidebarLinkProps = Pick<SidebarItem, 'to' | 'icon' | 'label' | 'badge' | 'emphasis'> & { active: boolean }

/** An entry of the wide sidebar. */
export function SidebarLink({ to, icon: Icon, label, active, badge, emphasis }: SidebarLinkProps) {
  return (
    <Link to={to} aria-current={active ? 'page' : undefined} className={sidebarEntryClass(active)}>
      <Icon size={18} stroke={1.75} className={sidebarIconClass(active)} />
      <span className={`min-w-0 leading-tight wrap-break-word ${emphasis ? 'font-semibold' : ''}`}>{label}</span>
      <CountBadge count={badge} className="ms-auto h-4.5 min-w-4.5" />
    </Link>
  )
}

/** An entry whose plus adds a record without opening the section. */
export function SidebarLinkWithAdd({ onAdd, ...link }: SidebarLinkProps & { onAdd: () => void }) {
  return (
    <div className="relative *:first:pe-10">
      <SidebarLink {...link} />
      <button
        type="button"
        title={translate('Новая доработка')}
        onClick={onAdd}
        className="absolute inset-y-0 end-0 flex items-center rounded-button px-3 text-muted hover:text-ink"
      >
        <IconPlus size={16} stroke={1.75} />
      </button>
    </div>
  )
}

/** The look of an entry, be it a link or a button. */
export const sidebarEntryClass = (active: boolean) =>
  `flex min-h-control-sm w-full scroll-my-2 items-center gap-2.5 rounded-button px-3 py-0.75 ${
    active ? 'bg-accent-soft font-semibold text-accent-ink' : 'hover:bg-page'
  }`

export const sidebarIconClass = (active: boolean) => `shrink-0 ${active ? 'text-accent-ink' : 'text-muted'}`
