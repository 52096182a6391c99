import { useSyncExternalStore } from 'react'
import { onWindowResize } from '../useIsWindowWide'

/** The sidebar and the insets of the page, in pixels. */
const besideTable = 316

/** In a narrower window a long list is made of cards. Large type needs more room: 68em. */
export const useHasRoomForTable = () =>
  useSyncExternalStore(onWindowResize, () => {
    const typeSize = parseFloat(getComputedStyle(document.body).fontSize) || 0
    return window.innerWidth >= Math.max(1280, besideTable + 68 * typeSize)
  })
