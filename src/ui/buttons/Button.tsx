import type { ComponentProps, ReactNode } from 'react'
import { Link } from 'react-router'

interface ButtonLook {
  /** "dashed" adds a line to a list; its icon is a plus. */
  variant?: 'primary' | 'secondary' | 'ghost' | 'danger' | 'dashed'
  /** "icon" is for an icon alone; the button then has a `title`. */
  size?: 'sm' | 'md' | 'icon'
  /** As wide as there is room. */
  block?: boolean
  /** A long label takes a second line where it has no room, such as in large type on phones. */
  wraps?: boolean
  className?: string
}

const buttonClass = ({ variant = 'secondary', size = 'md', block, wraps, className }: ButtonLook) =>
  ['button', `button-${variant}`, `button-${size}`, block && 'button-block', wraps && 'button-wraps', className].filter(Boolean).join(' ')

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
