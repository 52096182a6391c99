import { createContext, type RefObject, useContext, useLayoutEffect, useRef } from 'react'

/** What somebody has to put right before the form around it can be sent, or, outside of a form, the record stored. */
export const Faults = createContext<Set<HTMLElement> | null>(null)

/**
 * Tells of a place for as long as it is wrong, and returns the `ref` for it. There is nothing to clean up: in a tab that is
 * left it stays wrong, and one that is gone from the page doesn't count.
 */
export function useFault<Place extends HTMLElement>(isWrong = false, ref?: RefObject<Place | null>) {
  const faults = useContext(Faults)
  const own = useRef<Place>(null)
  const place = ref ?? own
  useLayoutEffect(() => {
    if (isWrong) faults?.add(place.current!)
    else faults?.delete(place.current!)
  }, [faults, isWrong, place])
  return place
}

/** The first on the page. */
export const findFault = (...faults: Set<HTMLElement>[]) =>
  faults
    .flatMap((places) => [...places])
    .filter(({ isConnected }) => isConnected)
    .toSorted((one, other) => (one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1))[0]

/** Leads to the first, with all that is said about it. */
export function showFault(...faults: Set<HTMLElement>[]) {
  const place = findFault(...faults)
  const control = place?.querySelector<HTMLElement>('input, select, textarea, button') ?? place
  control?.focus({ preventScroll: true })
  place?.scrollIntoView({ block: 'nearest' })
}
