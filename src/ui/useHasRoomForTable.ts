import { useSyncExternalStore } from 'react'

/** In a narrower window, in pixels, a long list is made of cards. */
const TABLE_WINDOW = 1280

export const useHasRoomForTable = () => useSyncExternalStore(onWindowResize, () => window.innerWidth >= TABLE_WINDOW)

function onWindowResize(listener: () => void) {
  window.addEventListener('resize', listener)
  return () => window.removeEventListener('resize', listener)
}
