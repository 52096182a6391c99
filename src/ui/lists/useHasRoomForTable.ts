import { useSyncExternalStore } from 'react'
import { onWindowResize } from '../useIsWindowWide'

/** The sidebar and the insets of the page, in pixels. */
const besideTable = 316

/** The type size that the widths of windows are given for. */
const usualTypeSize = 14

/** In a narrower window a long list is made of cards. Large type needs more room. */
export const useHasRoomForTable = (narrowestWindow = 1280) =>
  useSyncExternalStore(onWindowResize, () => {
    const typeSize = parseFloat(getComputedStyle(document.body).fontSize) || 0
    return window.innerWidth >= besideTable + (narrowestWindow - besideTable) * Math.max(1, typeSize / usualTypeSize)
  })
