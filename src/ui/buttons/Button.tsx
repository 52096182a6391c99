import type { ComponentProps, ReactNode } from 'react'
import { Link } from 'react-router'
import { useBarred } from './useBarred'

interface ButtonLook {
  /** "dashed" adds a line to a list; its icon is a plus. */
  variant?: 'primary' | 'secondary' | 'ghost' | 'danger' | 'dashed'
  /** "icon" is for an icon alone; the button then has a `title`. */
  size?: 'sm' | 'md' | 'icon'
  /** As wide as there is room. */
  block?: boolean
  className?: string
}

const buttonClass = ({ variant = 'secondary', size = 'md', block, className }: ButtonLook) =>
  ['button', `button-${variant}`, `button-${size}`, block && 'button-block', className].filter(Boolean).join(' ')

interface ButtonProps extends ButtonLook, ComponentProps<'button'> {
  /** Before the label. */
  icon?: ReactNode
  /**
   * Shows a spinner and takes no clicks. A button that has this property needs a plain text as its label, and keeps its
   * width.
   */
  loading?: boolean
  /** Takes the label's place meanwhile. */
  busyLabel?: string
}

/** In a form the button that sends it says so: `type="submit"`. */
export function Button({ variant, size, block, className, icon, loading, busyLabel, disabled, onClick, type = 'button', children, ...rest }: ButtonProps) {
  const barred = useBarred(disabled)
  return (
    <button
      type={type}
      {...barred}
      aria-disabled={loading || barred['aria-disabled']}
      onClick={loading ? (event) => event.preventDefault() : onClick}
      className={buttonClass({ variant, size, block, className })}
      {...rest}
    >
      {icon && (loading ? <Spinner /> : icon)}
      {loading !== undefined && typeof children === 'string' ? (
        <span data-idle={children} data-busy={busyLabel ?? children} className="button-label">
          <span>
            {loading && !icon && <Spinner />}
            {loading ? (busyLabel ?? children) : children}
          </span>
        </span>
      ) : (
        children
      )}
    </button>
  )
}

export const Spinner = () => <span className="spinner" />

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
