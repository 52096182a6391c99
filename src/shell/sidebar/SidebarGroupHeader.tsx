import { IconChevronRight } from '@tabler/icons-react'
import { Kicker } from '../../ui/Card'
import { useSidebarCollapse } from './SidebarCollapseProvider'

interface SidebarGroupHeaderProps {
  label: string
  /** With a key the caption folds its group away. */
  groupKey?: string
}

export function SidebarGroupHeader({ label, groupKey }: SidebarGroupHeaderProps) {
  const { isCollapsed, toggle } = useSidebarCollapse()

  if (!groupKey) return <Kicker className={lineClass}>{label}</Kicker>

  const open = !isCollapsed(groupKey)
  return (
    <button
      type="button"
      aria-expanded={open}
      onClick={() => toggle(groupKey)}
      className={`kicker ${lineClass} w-full justify-between rounded-small hover:text-ink touch:h-control-sm`}
    >
      {label}
      <FoldChevron open={open} size={14} />
    </button>
  )
}

const lineClass = 'mt-2 flex h-5 items-center px-3'

/** Points down while what belongs to it is shown. */
export function FoldChevron({ open, size }: { open: boolean; size: number }) {
  return (
    <IconChevronRight
      size={size}
      stroke={1.75}
      className={`shrink-0 text-muted ${open ? 'rotate-90' : 'rtl:-scale-x-100'}`}
    />
  )
}
