import { IconChevronDown } from '@tabler/icons-react'
import type { ComponentProps, ReactNode } from 'react'
import { useFieldLinks } from './FormField'

interface FieldProps {
  /** Inside a `FormField` its error says so. */
  invalid?: boolean
  /** For fields in table rows. */
  compact?: boolean
}

const fieldLook =
  'border border-faint bg-surface text-ink outline-offset-0 hover:border-muted focus:border-accent disabled:border-line disabled:bg-page disabled:text-muted aria-invalid:border-error touch:text-base'

const fieldSize = (compact?: boolean) => `kit:w-full ${compact ? 'h-control-sm rounded-small' : 'h-control rounded-panel'}`

export function TextInput({ invalid, compact, className = '', ...rest }: ComponentProps<'input'> & FieldProps) {
  return (
    <input
      {...useFieldLinks(invalid)}
      // The mouse wheel scrolls the page and never changes a number.
      onWheel={(event) => rest.type === 'number' && event.currentTarget.blur()}
      className={`text-ellipsis ${fieldLook} ${fieldSize(compact)} ${compact ? 'kit:px-2' : 'kit:px-3'} ${className}`}
      {...rest}
    />
  )
}

/** An option without a value is the placeholder. */
export function Select({ invalid, compact, className = '', ...rest }: ComponentProps<'select'> & FieldProps) {
  return (
    <span className={`relative block ${fieldSize(compact)} ${className}`}>
      <select
        {...useFieldLinks(invalid)}
        className={`${fieldLook} size-full appearance-none truncate rounded-[inherit] has-[option[value='']:checked]:text-muted [&>option]:text-ink ${
          compact ? 'ps-2 pe-7' : 'ps-3 pe-9'
        }`}
        {...rest}
      />
      <FieldChevron />
    </span>
  )
}

/** Marks a field that opens a list; stands in the field's frame. */
export const FieldChevron = () => (
  <IconChevronDown size={16} stroke={1.75} aria-hidden className="pointer-events-none absolute inset-y-0 end-3 my-auto text-muted" />
)

export function TextArea({ invalid, className = '', ...rest }: ComponentProps<'textarea'> & Pick<FieldProps, 'invalid'>) {
  return (
    <textarea
      {...useFieldLinks(invalid)}
      // Where nothing can be typed, a hint would pass for a text.
      className={`${fieldLook} block kit:min-h-[90px] w-full resize-y rounded-panel px-3 py-2 disabled:placeholder:text-transparent ${className}`}
      {...rest}
    />
  )
}

export function Checkbox({ label, className = '', ...rest }: ComponentProps<'input'> & { label: ReactNode }) {
  return (
    <label className="inline-flex cursor-pointer items-center gap-2 touch:min-h-11">
      <input type="checkbox" className={`size-4 shrink-0 accent-accent ${className}`} {...rest} />
      {label}
    </label>
  )
}
