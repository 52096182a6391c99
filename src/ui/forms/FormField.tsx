import { createContext, type ReactNode, useContext, useEffect, useId, useState } from 'react'
import { useFault } from './faults'
import { FormContext } from './FormContext'

interface FieldLinks {
  id?: string
  'aria-describedby'?: string
  'aria-invalid'?: boolean
  'aria-required'?: boolean
}

const FieldContext = createContext<FieldLinks>({})
const UnreadContext = createContext<((fault: string) => void) | null>(null)

/**
 * Shows in the field around a control why its text can't be read; "" while it can. Returns false where there is no such
 * field.
 */
export function useUnread(fault: string) {
  const tell = useContext(UnreadContext)
  useEffect(() => {
    tell?.(fault)
    return () => tell?.('')
  }, [tell, fault])
  return tell !== null
}

/** What ties a control to the label, hint and error of the field around it. The control's own `invalid` counts too. */
export function useFieldLinks(invalid?: boolean): FieldLinks {
  const links = useContext(FieldContext)
  const showsErrors = useShowsErrors()
  return invalid ? { ...links, 'aria-invalid': showsErrors } : links
}

/** A form shows its errors only once somebody has tried to send it: until then the fields just aren't filled in yet. */
const useShowsErrors = () => useContext(FormContext)?.isTried ?? true

interface FormFieldProps {
  label?: ReactNode
  hint?: ReactNode
  /** Takes the place of the hint and marks the control. Its form isn't sent as long as there is one. */
  error?: ReactNode
  required?: boolean
  className?: string
  children: ReactNode
}

export function FormField({ label, hint, error, required, className = '', children }: FormFieldProps) {
  const id = useId()
  const [unread, setUnread] = useState('')
  const showsErrors = useShowsErrors()
  const isInForm = useContext(FormContext) !== null
  const shownError = unread || (showsErrors && error)
  const note = shownError || hint
  const links = {
    id,
    'aria-describedby': note ? `${id}note` : undefined,
    'aria-invalid': Boolean(shownError),
    'aria-required': required,
  }

  return (
    <div ref={useFault(isInForm && Boolean(error))} className={`form-field ${className}`}>
      {label && (
        <label id={`${id}label`} htmlFor={id} className="font-medium">
          {label}
          {required && (
            <span aria-hidden className="text-error-ink">
              {' *'}
            </span>
          )}
        </label>
      )}
      <FieldContext value={links}>
        <UnreadContext value={setUnread}>{children}</UnreadContext>
      </FieldContext>
      {note && (
        <p id={`${id}note`} className={`text-xs ${shownError ? 'text-error-ink' : 'text-muted'}`}>
          {note}
        </p>
      )}
    </div>
  )
}

/** Short fields in a line, as many as there is room for. */
export const FieldLine = ({ children }: { children: ReactNode }) => <div className="field-line">{children}</div>

/** Fields side by side, one under the other on phones. */
export function FieldGroup({ className = '', children }: { className?: string; children: ReactNode }) {
  return <div className={`field-group ${className}`}>{children}</div>
}
