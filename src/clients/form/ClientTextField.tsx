import type { ComponentProps } from 'react'
import { FormField } from '../../ui/forms/FormField'
import { TextInput } from '../../ui/forms/inputs'

export interface FormPart<Values> {
  values: Values
  onChange: (values: Values) => void
}

type FieldTexts = Omit<ComponentProps<typeof FormField>, 'children'>
type Typing = Pick<ComponentProps<'input'>, 'type' | 'inputMode' | 'placeholder'>

/** One text of a form: `name` is its property. */
export function ClientTextField<Name extends string, Values extends Record<Name, string>>({
  values,
  onChange,
  name,
  type,
  inputMode,
  placeholder,
  ...texts
}: FormPart<Values> & FieldTexts & Typing & { name: Name }) {
  return (
    <FormField {...texts}>
      <TextInput
        type={type}
        inputMode={inputMode}
        // The browser knows the receptionist's own name and phone, not the client's.
        autoComplete="off"
        placeholder={placeholder}
        value={values[name]}
        onChange={(event) => onChange({ ...values, [name]: event.target.value })}
      />
    </FormField>
  )
}
