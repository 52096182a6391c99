import type { ComponentProps } from 'react'
import { useBarred } from './useBarred'

interface IconButtonProps extends ComponentProps<'button'> {
  /** Shown under the pointer and read aloud. */
  title: string
}

export function IconButton({ title, className = '', disabled, ...rest }: IconButtonProps) {
  return (
    <button
      type="button"
      title={title}
      aria-label={title}
      className={`icon-button ${className}`}
      {...useBarred(disabled)}
      {...rest}
    />
  )
}
