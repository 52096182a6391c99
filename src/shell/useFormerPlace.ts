import { type RefObject, useLayoutEffect, useState } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'

/** Whoever goes back in the browser's history finds the page where he has left it, as soon as it is long enough for that. */
export function useFormerPlace(page: RefObject<HTMLElement | null>) {
  const { key } = useLocation()
  const navigation = useNavigationType()
  /** How far each entry of the history was scrolled. */
  const [places] = useState(() => new Map<string, number>())

  useLayoutEffect(() => {
    const scroller = page.current!
    const place = navigation === NavigationType.Pop ? (places.get(key) ?? 0) : 0
    const growth = new ResizeObserver(() => {
      scroller.scrollTop = place
      if (scroller.scrollTop > place - 1) growth.disconnect()
    })
    if (place > 0) growth.observe(scroller.firstElementChild!)

    const whileShown = new AbortController()
    const { signal } = whileShown
    scroller.addEventListener('scroll', () => places.set(key, scroller.scrollTop), { signal, passive: true })
    // From the first move of his own, the user isn't taken back any more.
    for (const sign of ['wheel', 'pointerdown', 'keydown']) scroller.addEventListener(sign, () => growth.disconnect(), { signal, passive: true })
    return () => {
      growth.disconnect()
      whileShown.abort()
    }
  }, [page, key, navigation, places])
}
