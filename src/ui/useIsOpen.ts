import { useEffect, useMemo, useRef } from 'react'
import { isPageLeft } from './isPageLeft'

/** Tells, after a wait, whether the component that asks is still on the screen, and stays there. */
export function useIsOpen() {
  const isMounted = useRef(false)
  useEffect(() => {
    isMounted.current = true
    return () => {
      isMounted.current = false
    }
  }, [])
  return useMemo(
    () => ({
      get current() {
        return isMounted.current && !isPageLeft()
      },
    }),
    [],
  )
}
