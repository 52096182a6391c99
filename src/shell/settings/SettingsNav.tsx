import { Link } from 'react-router'
import { translate } from '../../i18n/translate'
import { Kicker } from '../../ui/Card'
import { useShownWhole } from '../../ui/useShownWhole'
import { type SettingsNavItem, useSettingsNav } from './useSettingsNav'

/** The administrative pages by group: each takes one line, which scrolls sideways. */
export function SettingsNav() {
  const { groups, isActive } = useSettingsNav()
  if (groups.length === 0) return null

  return (
    <nav aria-label={translate('Разделы настроек')} className="around-dialog -mt-1 mb-8 flex flex-col gap-1">
      {groups.map(({ title, items }) => (
        <div key={title}>
          <Kicker>{title}</Kicker>
          <div className="strip -mx-4 -mt-1 px-1 py-[6px] md:-mx-6 md:px-3">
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
      ref={useShownWhole<HTMLAnchorElement>(active)}
      to={item.to}
      aria-current={active ? 'page' : undefined}
      className={`relative flex h-[32px] shrink-0 items-center rounded-button px-3 whitespace-nowrap -outline-offset-2 touch:after:absolute touch:after:inset-x-0 touch:after:-inset-y-[6px] ${
        active ? 'bg-accent-soft font-semibold text-accent-ink' : 'hover:bg-ink/5'
      }`}
    >
      {item.label}
    </Link>
  )
}
