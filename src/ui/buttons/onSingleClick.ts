import type { MouseEvent } from 'react'

/** Ignores the second half of a double click: by then another button may stand in the place of the pressed one. */
export const onSingleClick = (act: (event: MouseEvent) => void) => (event: MouseEvent) => {
  if (event.detail < 2) act(event)
}

/** The same for a button that sends a form: refused, the form may suggest something else by then, or be ready for the next entry. */
export function dropSecondClick(event: MouseEvent) {
  if (event.detail > 1) event.preventDefault()
}
