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
    // While the window is left or a message box is open, it is still the control to which the focus comes back.
    onBlur: ({ target }: FocusEvent) => setHasFocus(target === document.activeElement),
    'aria-disabled': isHeld || undefined,
    onClickCapture: isHeld ? refuse : undefined,
  }
}

function refuse(event: MouseEvent) {
  event.preventDefault()
  event.stopPropagation()
}
