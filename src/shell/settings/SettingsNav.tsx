import { Link } from 'react-router'
import { translate } from '../../i18n/translate'
import { Kicker } from '../../ui/Card'
import { type SettingsNavItem, useSettingsNav } from './useSettingsNav'

/** The administrative pages by group. */
export function SettingsNav() {
  const { groups, isActive } = useSettingsNav()
  if (groups.length === 0) return null

  return (
    <nav aria-label={translate('Разделы настроек')} className="mb-8 flex flex-col gap-3">
      {groups.map(({ title, items }) => (
        <div key={title}>
          <Kicker>{title}</Kicker>
          <div className="-mx-3 mt-1 flex flex-wrap">
            {items.map((item) => (
              <SectionLink key={item.to} item={item} active={isActive(item)} />
            ))}
          </div>
        </div>
      ))}
    </nav>
  )
}

function SectionLink({ item, active }: { item: SettingsNavItem; active: boolean }) {
  return (
    <Link
      to={item.to}
      aria-current={active ? 'page' : undefined}
      className={`flex h-control-sm items-center rounded-button px-3 ${
        active ? 'bg-accent-soft font-semibold text-accent-ink' : 'hover:bg-ink/5'
      }`}
    >
      {item.label}
    </Link>
  )
}
