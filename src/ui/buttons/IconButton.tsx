import type { ComponentProps } from 'react'

interface IconButtonProps extends ComponentProps<'button'> {
  /** Shown under the pointer and read aloud. */
  title: string
}

export function IconButton({ title, className = '', ...rest }: IconButtonProps) {
  return (
    <button
      type="button"
      title={title}
      aria-label={title}
      // The unseen letter gives it the baseline of the line it stands in; in a table row it takes no more height than a line.
      className={`kit:relative inline-flex kit:size-8 shrink-0 items-center justify-center before:invisible before:w-0 before:content-['x'] in-[td]:-my-1.5 rounded-small text-muted not-disabled:hover:bg-accent-soft not-disabled:hover:text-accent-ink disabled:opacity-50 touch:after:absolute touch:after:-inset-2 [&>.tabler-icon]:size-[18px] [&>.tabler-icon]:stroke-[1.75] ${className}`}
      {...rest}
    />
  )
}
