import { type FocusEvent, type MouseEvent, useState } from 'react'

/**
 * The properties of a control that can't be used for a while, or no longer. Disabled while it has the focus, it would lose
 * it, and whoever works by keyboard his place: until the focus has gone on, it only says that it is.
 */
export function useBarred(isBarred = false) {
  const [hasFocus, setHasFocus] = useState(false)
  const isHeld = isBarred && hasFocus
  return {
    disabled: isBarred && !hasFocus,
    onFocus: () => setHasFocus(true),
    // It stays the page's own while the window is left, or a message box is open.
    onBlur: ({ target }: FocusEvent) => setHasFocus(target === document.activeElement),
    'aria-disabled': isHeld || undefined,
    onClickCapture: isHeld ? refuse : undefined,
  }
}

function refuse(event: MouseEvent) {
  event.preventDefault()
  event.stopPropagation()
}
