import type { ComponentProps, ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { DateInput } from './DateInput'
import { FormField } from './FormField'
import { TextArea, TextInput } from './inputs'
import { PasswordInput } from './PasswordInput'

type Typing = Pick<ComponentProps<'input'>, 'inputMode' | 'placeholder' | 'size' | 'minLength' | 'maxLength' | 'autoComplete' | 'autoFocus' | 'disabled'>

interface TextFieldProps extends Typing {
  label: string
  hint?: ReactNode
  /** It can't be sent empty. */
  required?: boolean
  /** Its own rule, in place of the one for required fields. */
  error?: ReactNode
  className?: string
  type?: 'text' | 'tel' | 'email' | 'date' | 'password'
  /** Makes it a field for long texts, this many lines high. */
  rows?: number
  value: string
  onChange: (text: string) => void
}

const inputs: { [Type in NonNullable<TextFieldProps['type']>]?: typeof TextInput } = { date: DateInput, password: PasswordInput }

/** One text of a form. */
export function TextField({ label, hint, required, error, className, type = 'text', rows, onChange, ...typing }: TextFieldProps) {
  const fault = error ?? (required && !typing.value.trim() && translate('Обязательное поле'))
  const Input = inputs[type] ?? TextInput
  return (
    <FormField label={label} hint={hint} required={required} error={fault} className={className}>
      {rows ? (
        <TextArea rows={rows} onChange={({ target }) => onChange(target.value)} {...typing} />
      ) : (
        // The browser knows the receptionist's own name and phone, not the client's.
        <Input type={type} autoComplete="off" onChange={({ target }) => onChange(target.value)} {...typing} />
      )}
    </FormField>
  )
}
