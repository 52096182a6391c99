import { IconChevronDown } from '@tabler/icons-react'
import type { ComponentProps } from 'react'

interface PillSelectProps extends ComponentProps<'select'> {
  /** The text of the chosen option. */
  label: string
}

/** A choice drawn as a pill as wide as its label; `className` gives the colours. The real select lies over it, unseen. */
export function PillSelect({ label, className = '', ...rest }: PillSelectProps) {
  return (
    <span
      className={`relative inline-flex h-6 max-w-full in-[td]:-my-0.5 items-center gap-0.5 rounded-full ps-2 pe-1 text-xs font-medium outline-accent-ink has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-disabled:opacity-50 touch:h-9 touch:gap-1.5 touch:ps-3 touch:pe-2.25 ${className}`}
    >
      <span aria-hidden className="truncate">
        {label}
      </span>
      <IconChevronDown size={13} aria-hidden className="shrink-0" />
      <select className="absolute inset-0 w-full opacity-0 disabled:cursor-wait touch:-inset-y-1 touch:text-base [&>option]:text-ink" {...rest} />
    </span>
  )
}
