import { type ComponentProps, startTransition, useState } from 'react'
import { perLocale } from '../../i18n/perLocale'
import { TextInput } from './inputs'
import { readNumber } from './readNumber'

interface NumberInputProps extends Omit<ComponentProps<typeof TextInput>, 'value' | 'onChange'> {
  /** Null while the field is empty. */
  value: number | null
  onChange: (value: number | null) => void
  /** Drops what is typed after the decimal sign. */
  integer?: boolean
  /** Puts right at once what can't be. */
  correct?: (typed: number | null) => number | null
}

/**
 * A number with its thousands apart, typed with a comma or a point. The browser's own number field takes only the sign
 * of the browser's language and drops the other, so that 9,5 becomes 95.
 */
export function NumberInput({ value, onChange, integer, correct = (typed) => typed, onBlur, onKeyDown, className = '', ...rest }: NumberInputProps) {
  /** Stays as it is being typed until the field is left. */
  const [text, setText] = useState<string | null>(null)

  function read(field: HTMLInputElement) {
    const typed = readNumber(field.value, integer)
    const corrected = correct(typed)
    if (corrected !== typed) {
      field.value = toText(corrected)
      // The next digit replaces it: a 1 that took the place of an emptied field would turn a 5 into 15.
      field.select()
    }
    setText(field.value)
    onChange(corrected)
  }

  return (
    <TextInput
      inputMode={integer ? 'numeric' : 'decimal'}
      autoComplete="off"
      placeholder="0"
      className={`field-number ${className}`}
      value={text ?? toText(value)}
      onChange={({ target }) => read(target)}
      // Typed in front of a 0, a price of 2500 would become 25 000.
      onFocus={({ target }) => target.select()}
      // Not before a value that comes as a transition, or the former one would show for a moment.
      onBlur={(event) => {
        startTransition(() => setText(null))
        onBlur?.(event)
      }}
      // Sent by it, a form that stays may set another value.
      onKeyDown={(event) => {
        if (event.key === 'Enter') startTransition(() => setText(null))
        onKeyDown?.(event)
      }}
      {...rest}
    />
  )
}

const hasDecimalComma = perLocale((locale) => (0.5).toLocaleString(locale).includes(','))
const numberFormat = new Intl.NumberFormat('ru', { maximumFractionDigits: 4 })

/** Never with a comma or a point between the thousands: typed, both begin the fraction. */
function toText(value: number | null): string {
  if (value === null) return ''
  const text = numberFormat.format(value)
  return hasDecimalComma() ? text : text.replace(',', '.')
}
