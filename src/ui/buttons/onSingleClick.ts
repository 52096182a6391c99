import type { MouseEvent } from 'react'

/** Ignores the second half of a double click: by then another button may stand in the place of the pressed one. */
export const onSingleClick = (act: (event: MouseEvent) => void) => (event: MouseEvent) => {
  if (event.detail < 2) act(event)
}
