/*
 * Draws a button that both looks and reads as pressed while it is chosen.
 */
import type { ComponentProps } from 'react'

/**
 * What remains of the props is spread last and so overrides the defaults, type included; className
 * is appended instead.
 */
interface ChoiceTileProps extends ComponentProps<'button'> {
  chosen: boolean
}

/** One of a few values that are shown side by side. */
export const ChoiceTile = ({ chosen, className = '', ...rest }: ChoiceTileProps) => (
  <button
    type="button"
    aria-pressed={chosen}
    className={`min-w-0 rounded-panel border px-3 py-3 text-start aria-disabled:opacity-50 aria-disabled:transition-opacity aria-disabled:delay-200 ${
      chosen ? 'border-accent bg-accent-soft ring-1 ring-accent' : 'border-faint hover:border-muted hover:bg-page'
    } ${className}`}
    {...rest}
  />
)
