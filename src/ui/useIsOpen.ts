import { useEffect, useRef } from 'react'

/** Tells, after a wait, whether the component that asks is still on the screen. */
export function useIsOpen() {
  const isOpen = useRef(false)
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])
  return isOpen
}
