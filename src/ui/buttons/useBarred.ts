import { type FocusEvent, type MouseEvent, useState } from 'react'

/**
 * The properties of a control that can't be used for a while, or no longer. Disabling it while it has the focus would lose
 * the focus, and the place of whoever works by keyboard. So until the focus has gone on, it is only marked as disabled.
 */
export function useBarred(isBarred = false) {
  const [hasFocus, setHasFocus] = useState(false)
  const isHeld = isBarred && hasFocus
  return {
    disabled: isBarred && !hasFocus,
    onFocus: () => setHasFocus(true),
    // The focus comes back to the control from another window, from a message box, and to a select from its options.
    onBlur: ({ target, currentTarget }: FocusEvent) => setHasFocus(target === document.activeElement || target !== currentTarget),
    'aria-disabled': isHeld || undefined,
    onClickCapture: isHeld ? refuse : undefined,
  }
}

function refuse(event: MouseEvent) {
  event.preventDefault()
  event.stopPropagation()
}
