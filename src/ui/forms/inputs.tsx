import { IconChevronDown } from '@tabler/icons-react'
import type { ComponentProps, ReactNode, RefObject } from 'react'
import { toLatinDigits } from '../../../records/digits'
import { EMAIL_LENGTH, NAME_LENGTH, TEXT_LENGTH } from '../../../records/fields'
import { useFault } from './faults'
import { useFieldLinks } from './FormField'

interface FieldProps<Field> {
  ref?: RefObject<Field | null>
  /** Inside a `FormField` its error says so. */
  invalid?: boolean
  /** For fields in table rows. */
  compact?: boolean
}

type TextInputProps = ComponentProps<'input'> &
  FieldProps<HTMLInputElement> & {
    /** Puts other signs in place of the typed ones. */
    rewrite?: (typed: string) => string
  }

/** `size` is the number of signs that the field usually holds: it is as wide as these. */
export function TextInput({ ref, invalid, compact, size, rewrite, className = '', onChange, ...rest }: TextInputProps) {
  const holdsDigits = rest.type === 'tel' || rest.inputMode === 'numeric'
  const toText = rewrite ?? (holdsDigits ? toLatinDigits : String)

  /** Says whether there was anything to put right: then the field tells of its new text by itself. */
  function correct(field: HTMLInputElement) {
    const [caret, text] = [field.selectionStart, toText(field.value)]
    if (text === field.value) return false
    // Unlike a new `value`, this is a change to React.
    field.setRangeText(text, 0, field.value.length)
    field.setSelectionRange(caret, caret)
    field.dispatchEvent(new Event('input', { bubbles: true }))
    return true
  }

  return (
    <input
      ref={useFault(invalid, ref)}
      maxLength={rest.type === 'email' ? EMAIL_LENGTH : NAME_LENGTH}
      style={size ? { width: `calc(${size}ch + 2em)` } : undefined}
      {...useFieldLinks(invalid)}
      className={`field ${compact ? 'field-compact' : ''} ${className}`}
      onChange={(event) => {
        // Keyboards that still put a word together, as on phones and in Chinese, would write it once more behind the new text.
        const isComposing = 'isComposing' in event.nativeEvent && event.nativeEvent.isComposing
        if (isComposing || !correct(event.target)) onChange?.(event)
      }}
      onCompositionEnd={({ currentTarget }) => void correct(currentTarget)}
      {...rest}
    />
  )
}

/** An option without a value is the placeholder. */
export function Select({ ref, invalid, compact, className = '', ...rest }: ComponentProps<'select'> & FieldProps<HTMLSelectElement>) {
  return (
    <span className={`select ${compact ? 'select-compact' : ''} ${className}`}>
      <select ref={useFault(invalid, ref)} {...useFieldLinks(invalid)} className="field" {...rest} />
      <FieldChevron />
    </span>
  )
}

/** Marks a field that opens a list; stands in the field's frame. */
export const FieldChevron = () => (
  <IconChevronDown size={16} stroke={1.75} aria-hidden className="pointer-events-none absolute inset-y-0 end-3 my-auto text-muted" />
)

export function TextArea({ ref, invalid, className = '', ...rest }: ComponentProps<'textarea'> & Omit<FieldProps<HTMLTextAreaElement>, 'compact'>) {
  return (
    <textarea
      ref={useFault(invalid, ref)}
      maxLength={TEXT_LENGTH}
      {...useFieldLinks(invalid)}
      // Where nothing can be typed, a hint would pass for a text.
      className={`field field-long ${className}`}
      // Opened with a text, it is written on at its end; browsers begin before it.
      onFocus={({ target }) => rest.autoFocus && target.selectionEnd === 0 && target.setSelectionRange(target.value.length, target.value.length)}
      {...rest}
    />
  )
}

export function Checkbox({ label, className = '', ...rest }: ComponentProps<'input'> & { label: ReactNode }) {
  return (
    <label className="inline-flex cursor-pointer items-center gap-2 touch:min-h-11">
      <input type="checkbox" className={`checkbox ${className}`} {...rest} />
      {label}
    </label>
  )
}
