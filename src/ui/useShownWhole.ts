import { useEffect, useRef } from 'react'

/** For the entries of a strip that scrolls sideways: the ref's element comes whole into view when it is the current one. */
export function useShownWhole<Entry extends HTMLElement>(isCurrent: boolean) {
  const entry = useRef<Entry>(null)
  useEffect(() => {
    if (isCurrent) entry.current?.scrollIntoView({ block: 'nearest', inline: 'center' })
  }, [isCurrent])
  return entry
}
