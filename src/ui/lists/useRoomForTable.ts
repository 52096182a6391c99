import { useCallback, useState } from 'react'

/** How wide the last place was, in heights of the type: the next one is most likely the same, and isn't drawn twice. */
let lastWidth: number | undefined

/**
 * Whether a place is wide enough for a table, whatever the window's width. `leastWidth` is in heights of the type (em): large
 * type needs more room. `place` is the ref of the element around the table or the cards that stand for it.
 */
export function useRoomForTable(leastWidth: number) {
  const [hasRoom, setHasRoom] = useState(() => (lastWidth ?? window.innerWidth / 14) >= leastWidth)
  const place = useCallback(
    (element: HTMLElement | null) => {
      if (!element) return undefined
      function measure() {
        lastWidth = element!.clientWidth / parseFloat(getComputedStyle(document.body).fontSize)
        setHasRoom(lastWidth >= leastWidth)
      }
      // Before the first paint, so that nobody sees the wrong one.
      measure()
      const observer = new ResizeObserver(measure)
      observer.observe(element)
      return () => observer.disconnect()
    },
    [leastWidth],
  )
  return { place, hasRoom }
}
