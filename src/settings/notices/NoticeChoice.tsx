import { useId } from 'react'
import { breakable } from '../../i18n/withSoftHyphens'
import { Checkbox } from '../../ui/forms/inputs'

interface NoticeChoiceProps {
  label: string
  /** Says where the notice goes, or why it can't. */
  hint: string
  checked: boolean
  disabled?: boolean
  onChange: (checked: boolean) => void
}

export function NoticeChoice({ label, hint, onChange, ...box }: NoticeChoiceProps) {
  const id = useId()
  const texts = (
    <span className="min-w-0">
      <span id={id} className={`block font-medium ${box.disabled ? 'text-muted' : ''}`}>
        {breakable(label)}
      </span>
      <span id={`${id}hint`} className="block text-xs text-muted">
        {hint}
      </span>
    </span>
  )
  return (
    <Checkbox
      label={texts}
      aria-labelledby={id}
      aria-describedby={`${id}hint`}
      className="mt-0.5 self-start"
      onChange={({ target }) => onChange(target.checked)}
      {...box}
    />
  )
}
