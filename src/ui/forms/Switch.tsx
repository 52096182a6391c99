import type { ReactNode } from 'react'
import { useFieldLinks } from './FormField'

interface SwitchProps {
  checked: boolean
  onChange: (checked: boolean) => void
  /** Stands beside the switch. */
  label?: ReactNode
  disabled?: boolean
  /** A change is under way: takes no clicks, but keeps the focus. */
  busy?: boolean
  /** Names a switch without a label. */
  ariaLabel?: string
  telemetryId?: string
}

export function Switch({ checked, onChange, label, disabled, busy, ariaLabel, telemetryId }: SwitchProps) {
  return (
    <label className="inline-flex items-center gap-2.5">
      <button
        id={useFieldLinks().id}
        type="button"
        role="switch"
        aria-checked={checked}
        aria-label={ariaLabel}
        disabled={disabled}
        aria-disabled={busy || undefined}
        data-telemetry-id={telemetryId}
        onClick={() => !busy && onChange(!checked)}
        className={`relative flex h-6 w-11 shrink-0 rounded-full p-0.5 disabled:opacity-50 touch:after:absolute touch:after:-inset-2.5 ${
          checked ? 'justify-end bg-accent' : 'bg-faint'
        }`}
      >
        <span className="size-5 rounded-full bg-on-dark" />
      </button>
      {label}
    </label>
  )
}
