import { useCallback, useState } from 'react'

/**
 * Whether a place is wide enough for a table, whatever the window's width. `leastWidth` is in heights of the type (em): large
 * type needs more room. `place` is the ref of the element around the table or the cards that stand for it.
 */
export function useRoomForTable(leastWidth: number) {
  const [hasRoom, setHasRoom] = useState(true)
  const place = useCallback(
    (element: HTMLElement | null) => {
      if (!element) return undefined
      const measure = () => setHasRoom(element.clientWidth >= leastWidth * parseFloat(getComputedStyle(document.body).fontSize))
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
