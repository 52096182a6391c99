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
      function adapt() {
        // A dialog that closes gives back the focus.
        if (isTypedBeside(element!)) document.addEventListener('focusin', adapt, { once: true })
        else measure()
      }
      // Before the first paint, so that nobody sees the wrong one.
      measure()
      const observer = new ResizeObserver(adapt)
      observer.observe(element)
      return () => {
        observer.disconnect()
        document.removeEventListener('focusin', adapt)
      }
    },
    [leastWidth],
  )
  return { place, hasRoom }
}

/** A dialog may belong to any row: when a tablet is turned, what was typed would go with the table. */
const isTypedBeside = (place: Element) => !place.closest('dialog') && document.documentElement.hasAttribute('data-dialog-open')
