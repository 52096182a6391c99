import { IconChevronDown } from '@tabler/icons-react'
import type { ComponentProps, KeyboardEvent } from 'react'
import { useBarred } from '../buttons/useBarred'

interface PillSelectProps extends ComponentProps<'select'> {
  /** The text of the chosen option. */
  label: string
}

/** A choice drawn as a pill as wide as its label; `className` gives the colours. The real select lies over it, unseen. */
export function PillSelect({ label, className = '', disabled, ...rest }: PillSelectProps) {
  return (
    <span className={`pill-select ${className}`}>
      <span aria-hidden className="min-w-0">
        {label}
      </span>
      <IconChevronDown size={13} aria-hidden className="shrink-0" />
      <select
        onKeyDown={answerKey}
        className="absolute inset-0 w-full opacity-0 disabled:cursor-wait aria-disabled:pointer-events-none touch:-inset-y-1 touch:text-base"
        {...useBarred(disabled)}
        {...rest}
      />
    </span>
  )
}

/** Letters, and in some browsers arrows, step through a closed select, and each step would count as a choice: they open the list instead. */
function answerKey(event: KeyboardEvent<HTMLSelectElement>) {
  const { key, target, currentTarget: select } = event
  const isLetter = key.length === 1 && key !== ' ' && !event.ctrlKey && !event.altKey && !event.metaKey
  const isStep = isLetter || /^(Arrow|Home|End|Page)/.test(key)
  const isClosed = target === select
  if (select.ariaDisabled) {
    if (isStep || key === 'Enter' || key === ' ') event.preventDefault()
  } else if (isClosed && isStep && 'showPicker' in select) {
    event.preventDefault()
    select.showPicker()
  }
}
