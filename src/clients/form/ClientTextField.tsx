import type { ComponentProps } from 'react'
import { TextField } from '../../ui/forms/TextField'

export interface FormPart<Values> {
  values: Values
  onChange: (values: Values) => void
}

type FieldProps = Omit<ComponentProps<typeof TextField>, 'value' | 'onChange'>

/** One text of a form: `name` is its property. */
export const ClientTextField = <Name extends string, Values extends Record<Name, string>>({
  values,
  onChange,
  name,
  ...field
}: FormPart<Values> & FieldProps & { name: Name }) => (
  <TextField value={values[name]} onChange={(text) => onChange({ ...values, [name]: text })} {...field} />
)
