import { type RefObject, useLayoutEffect, useState } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'

interface Place {
  /** How far the page was scrolled. */
  top: number
  /** The address of the link that had the focus last, and has maybe led away. */
  link?: string
}

/** Whoever goes back in the browser's history finds the page where he has left it, and the keyboard too, as soon as all that is there again. */
export function useFormerPlace(page: RefObject<HTMLElement | null>) {
  const { key } = useLocation()
  const navigation = useNavigationType()
  /** By entry of the history. */
  const [places] = useState(() => new Map<string, Place>())

  useLayoutEffect(() => {
    const scroller = page.current!
    const place = navigation === NavigationType.Pop ? places.get(key) : undefined
    const change = (known: Partial<Place>) => places.set(key, { top: 0, ...places.get(key), ...known })

    const growth = new ResizeObserver(() => {
      if (!place) return
      const link = [...scroller.querySelectorAll('a')].find(({ href }) => href === place.link)
      link?.focus({ preventScroll: true })
      scroller.scrollTop = place.top
      if (scroller.scrollTop > place.top - 1 && (link || !place.link)) growth.disconnect()
    })
    if (place) growth.observe(scroller.firstElementChild!)

    const whileShown = new AbortController()
    const options = { signal: whileShown.signal, passive: true }
    scroller.addEventListener('scroll', () => change({ top: scroller.scrollTop }), options)
    scroller.addEventListener('focusin', ({ target }) => change({ link: (target as Element).closest('a')?.href }), options)
    // By then he goes his own way.
    for (const sign of ['wheel', 'pointerdown', 'keydown']) scroller.addEventListener(sign, () => growth.disconnect(), options)
    return () => {
      growth.disconnect()
      whileShown.abort()
    }
  }, [page, key, navigation, places])
}
