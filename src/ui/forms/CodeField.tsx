import { FormField } from './FormField'
import { TextInput } from './inputs'

const CODE_LENGTH = 6

interface CodeFieldProps {
  label: string
  autoFocus?: boolean
  code: string
  onChange: (code: string) => void
}

/** The code that an authenticator application shows. Blanks between its digits may be typed, too. */
export const CodeField = ({ label, autoFocus, code, onChange }: CodeFieldProps) => (
  <FormField label={label}>
    <TextInput
      autoFocus={autoFocus}
      inputMode="numeric"
      autoComplete="one-time-code"
      placeholder="123456"
      value={code}
      onChange={({ target }) => onChange(target.value.replace(/\P{Nd}/gu, '').slice(0, CODE_LENGTH))}
      className="tracking-[0.3em]"
    />
  </FormField>
)

export const isWholeCode = (code: string) => code.length === CODE_LENGTH
