interface CountBadgeProps {
  count?: number
  className: string
}

/** The number of things that wait behind a menu entry; nothing while there are none. */
export function CountBadge({ count = 0, className }: CountBadgeProps) {
  if (count === 0) return null
  return (
    <span className={`inline-flex shrink-0 items-center justify-center rounded-full bg-accent-fill px-1 text-[11px] font-semibold text-on-dark ${className}`}>
      {count > 99 ? '99+' : count}
    </span>
  )
}
