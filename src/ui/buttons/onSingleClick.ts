import type { MouseEvent } from 'react'

/** The second half of a double click meets what has taken the place of the first one's button. */
export const onSingleClick = (act: (event: MouseEvent) => void) => (event: MouseEvent) => {
  if (event.detail < 2) act(event)
}
