import { useSyncExternalStore } from 'react'

/** Whether the window has at least this width, in pixels, as it is resized. */
export const useIsWindowWide = (width: number) => useSyncExternalStore(onWindowResize, () => window.innerWidth >= width)

export function onWindowResize(listener: () => void) {
  window.addEventListener('resize', listener)
  return () => window.removeEventListener('resize', listener)
}
