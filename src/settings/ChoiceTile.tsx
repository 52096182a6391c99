import type { ComponentProps } from 'react'

interface ChoiceTileProps extends ComponentProps<'button'> {
  chosen: boolean
}

/** One of a few values that are shown side by side. */
export const ChoiceTile = ({ chosen, className = '', ...rest }: ChoiceTileProps) => (
  <button
    type="button"
    aria-pressed={chosen}
    className={`min-w-0 rounded-panel border p-3 text-start disabled:opacity-50 ${
      chosen ? 'border-accent bg-accent-soft ring-1 ring-accent' : 'border-faint not-disabled:hover:border-muted not-disabled:hover:bg-page'
    } ${className}`}
    {...rest}
  />
)
