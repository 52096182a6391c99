import { type ComponentProps, startTransition, useRef, useState } from 'react'
import { currentLanguage } from '../../i18n/languages'
import { perLocale } from '../../i18n/perLocale'
import { translate } from '../../i18n/translate'
import { FaultBelow } from './FaultBelow'
import { useUnread } from './FormField'
import { TextInput } from './inputs'
import { type NumberRules, readNumber } from './readNumber'

interface NumberInputProps extends Omit<ComponentProps<typeof TextInput>, 'value' | 'onChange'>, NumberRules {
  /** Null while the field is empty, or holds what can't be read. */
  value: number | null
  onChange: (value: number | null) => void
  /** Corrects impossible values while they are typed. */
  correct?: (typed: number | null) => number | null
}

interface Typed {
  text: string
  /**
   * Set when the field is left with a text that can't be read: its value at that moment. Only another value replaces the
   * text.
   */
  leftWith?: number | null
}

/**
 * A number with its thousands apart, typed as the language writes it. The browser's own number field takes only the sign
 * of the browser's language and drops the other, so that 9,5 becomes 95. What can't be read stays, is marked once the
 * field is left, and keeps the form from being sent.
 */
export function NumberInput({
  value,
  onChange,
  integer,
  hours,
  correct = (typed) => typed,
  invalid,
  onBlur,
  onKeyDown,
  className = '',
  ...rest
}: NumberInputProps) {
  const [typed, setTyped] = useState<Typed | null>(null)
  const isClicked = useRef(false)
  if (typed?.leftWith !== undefined && typed.leftWith !== value) setTyped(null)
  const text = typed?.text ?? null
  const isUnread = text !== null && Number.isNaN(read(text))
  const isMarked = isUnread && typed?.leftWith !== undefined
  const fault = isMarked ? (integer ? translate('Введите целое число') : translate('Введите число')) : ''
  const isSaid = useUnread(fault)

  function read(shown: string) {
    return readNumber(shown, thousandsSign(), { integer, hours })
  }

  function change(field: HTMLInputElement) {
    const number = read(field.value)
    const isReadable = !Number.isNaN(number)
    const corrected = isReadable ? correct(number) : null
    if (isReadable && corrected !== number) {
      field.value = toText(corrected)
      // The next digit replaces what was corrected: after an emptied field has become a 1, a 5 would otherwise make it 15.
      field.select()
    }
    setTyped({ text: field.value })
    onChange(corrected)
  }

  function leave() {
    if (isUnread) setTyped({ text, leftWith: value })
    // As a transition, like the new value itself may come: otherwise the former one would show for a moment.
    else startTransition(() => setTyped(null))
  }

  return (
    <>
      <TextInput
        inputMode={integer ? 'numeric' : 'decimal'}
        autoComplete="off"
        placeholder="0"
        className={`field-number peer ${className}`}
        value={text ?? toText(value)}
        invalid={isUnread || invalid}
        title={isSaid ? undefined : fault || undefined}
        onChange={({ target }) => change(target)}
        // Typed in front of a 0, a price of 2500 would become 25 000.
        onFocus={({ target }) => target.select()}
        // In a field that has the focus already, the first click would take that back. The next one puts the caret between the digits.
        onMouseDown={(event) => {
          if (!isClicked.current && typed === null && event.currentTarget === document.activeElement) event.preventDefault()
          isClicked.current = true
        }}
        onBlur={(event) => {
          isClicked.current = false
          leave()
          onBlur?.(event)
        }}
        // The Enter key sends the form, which may then set another value.
        onKeyDown={(event) => {
          if (event.key === 'Enter') leave()
          onKeyDown?.(event)
        }}
        {...rest}
        {...(isUnread && { 'aria-invalid': isMarked })}
      />
      {fault && !isSaid && <FaultBelow>{fault}</FaultBelow>}
    </>
  )
}

const formattedThousandsSign = perLocale((locale) => new Intl.NumberFormat(locale).formatToParts(12_500).find(({ type }) => type === 'group')?.value)
/** Our screens write Azerbaijani numbers as in Russian, the people with a point. */
const thousandsSign = () => (currentLanguage() === 'az' ? '.' : formattedThousandsSign())
const hasDecimalComma = perLocale((locale) => (0.5).toLocaleString(locale).includes(','))
const numberFormat = new Intl.NumberFormat('ru', { maximumFractionDigits: 4 })

/** Never with a comma or a point between the thousands: while a digit is changed, either would begin the fraction. */
function toText(value: number | null): string {
  if (value === null) return ''
  const text = numberFormat.format(value)
  return hasDecimalComma() ? text : text.replace(',', '.')
}
