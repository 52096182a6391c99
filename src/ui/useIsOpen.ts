import { useEffect, useRef } from 'react'
import { isPageLeft } from '../core/PageRouter'

/** Tells, after a wait, whether the component that asks is still on the screen, and stays there. */
export function useIsOpen() {
  const isMounted = useRef(false)
  useEffect(() => {
    isMounted.current = true
    return () => {
      isMounted.current = false
    }
  }, [])
  return () => isMounted.current && !isPageLeft()
}
