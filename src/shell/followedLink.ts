import type { MouseEvent } from 'react'

/** The link that this click follows in the same tab. */
export function followedLink({ target, ctrlKey, metaKey, shiftKey, altKey }: MouseEvent): HTMLAnchorElement | null {
  return target instanceof Element && !(ctrlKey || metaKey || shiftKey || altKey) ? target.closest('a') : null
}
