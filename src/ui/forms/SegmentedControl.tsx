import type { ReactNode } from 'react'
import { breakable } from '../../i18n/withSoftHyphens'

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
    <div className={`segments ${className}`}>
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          onClick={() => onChange(option.value)}
          className={option.pressedLook}
        >
          {typeof option.label === 'string' ? breakable(option.label, 8) : option.label}
        </button>
      ))}
    </div>
  )
}
