import type { ComponentProps, ReactNode } from 'react'
import { Link } from 'react-router'

const variants = {
  primary: 'border-accent-fill bg-accent-fill text-on-dark not-disabled:hover:border-accent-press not-disabled:hover:bg-accent-press',
  secondary: 'border-faint text-ink not-disabled:hover:bg-ink/5 not-disabled:active:bg-ink/10',
  ghost: 'border-transparent text-accent-ink not-disabled:hover:bg-accent-ink/8',
  danger: 'border-error bg-error text-on-dark not-disabled:hover:border-error-press not-disabled:hover:bg-error-press',
  /** Adds a line to a list; its icon is a plus. */
  dashed: 'border-dashed border-faint text-accent-ink not-disabled:hover:bg-accent-ink/8',
}

const sizes = {
  sm: 'kit:h-control-sm kit:px-2.5 [&>.tabler-icon]:size-4',
  md: 'kit:h-control kit:px-4 [&>.tabler-icon]:-ms-0.5 [&>.tabler-icon]:size-[18px]',
  /** For an icon alone; the button then has a `title`. */
  icon: 'kit:size-control [&>.tabler-icon]:size-[18px]',
}

interface ButtonLook {
  variant?: keyof typeof variants
  size?: keyof typeof sizes
  /** As wide as there is room. */
  block?: boolean
  /** A long label takes a second line where it has no room, such as in large type on phones. */
  wraps?: boolean
  className?: string
}

/** In a table row an unseen letter gives the button the baseline of the row, which an icon lacks. */
const buttonClass = ({ variant = 'secondary', size = 'md', block, wraps, className = '' }: ButtonLook) =>
  `${block ? 'flex w-full' : 'inline-flex'} shrink-0 items-center justify-center gap-2 rounded-button border kit:text-sm font-semibold disabled:opacity-50 aria-disabled:pointer-events-none aria-disabled:opacity-50 in-[td]:before:invisible in-[td]:before:-me-2 in-[td]:before:w-0 in-[td]:before:content-['x'] [&>svg]:shrink-0 ${variants[variant]} ${sizes[size]} ${
    wraps ? `h-auto max-w-full py-1 text-start ${size === 'sm' ? 'min-h-control-sm' : 'min-h-control'}` : 'whitespace-nowrap'
  } ${className}`

interface ButtonProps extends ButtonLook, ComponentProps<'button'> {
  /** Shows a spinner and takes no clicks. */
  loading?: boolean
}

/** In a form the button that sends it says so: `type="submit"`. */
export function Button({ variant, size, block, wraps, className, loading, onClick, type = 'button', children, ...rest }: ButtonProps) {
  return (
    <button
      type={type}
      // Really disabled, it would lose the focus, and whoever works by keyboard his place.
      aria-disabled={loading || undefined}
      onClick={loading ? (event) => event.preventDefault() : onClick}
      className={buttonClass({ variant, size, block, wraps, className })}
      {...rest}
    >
      {loading && <Spinner />}
      {children}
    </button>
  )
}

export const Spinner = () => <span className="size-3.5 shrink-0 animate-spin rounded-full border-2 border-current border-e-transparent" />

interface LinkButtonProps extends ButtonLook {
  to: string
  telemetryId?: string
  children: ReactNode
}

export function LinkButton({ to, telemetryId, children, ...look }: LinkButtonProps) {
  return (
    <Link to={to} data-telemetry-id={telemetryId} className={buttonClass(look)}>
      {children}
    </Link>
  )
}
