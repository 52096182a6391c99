import type { ReactNode } from 'react'

interface Option<Value> {
  value: Value
  label: ReactNode
  /** Classes for `aria-pressed`, where the choice has a colour of its own. */
  pressedLook?: string
}

interface SegmentedControlProps<Value> {
  /** Null while nothing is chosen. */
  value: Value | null
  options: Option<Value>[]
  onChange: (value: Value) => void
  className?: string
}

export function SegmentedControl<Value extends string | number>({ value, options, onChange, className = '' }: SegmentedControlProps<Value>) {
  return (
    <div className={`inline-flex kit:h-control-sm shrink-0 divide-x divide-faint rounded-small border border-faint bg-surface ${className}`}>
      {options.map(({ pressedLook = 'aria-pressed:bg-accent-fill aria-pressed:text-on-dark', ...option }) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          onClick={() => onChange(option.value)}
          className={`px-2.5 text-xs font-medium whitespace-nowrap first:rounded-s-[6px] last:rounded-e-[6px] not-aria-pressed:not-disabled:hover:bg-page focus-visible:z-1 disabled:opacity-70 ${pressedLook}`}
        >
          {option.label}
        </button>
      ))}
    </div>
  )
}
