import type { MouseEvent } from 'react'

/** Ignores the second half of a double click: by then another button may stand in the place of the pressed one. */
export const onSingleClick = (act: (event: MouseEvent) => void) => (event: MouseEvent) => {
  if (event.detail < 2) act(event)
}

/**
 * Takes all effect from the second half. That of a button which sends a form isn't meant for what the form suggests or takes
 * next, nor that of one which closes a dialog for what lay beneath it.
 */
export function dropSecondClick(event: Pick<MouseEvent, 'detail' | 'preventDefault' | 'stopPropagation'>) {
  if (event.detail < 2) return
  event.preventDefault()
  event.stopPropagation()
}
