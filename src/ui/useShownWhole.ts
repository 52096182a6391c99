import { useEffect, useRef } from 'react'

/** For the entries of a strip that scrolls sideways: the ref's element comes whole into view when it is the current one. The page stays where it is. */
export function useShownWhole<Entry extends HTMLElement>(isCurrent: boolean) {
  const entry = useRef<Entry>(null)
  useEffect(() => {
    if (!isCurrent || !entry.current) return
    const strip = entry.current.parentElement!
    strip.scrollLeft += middleOf(entry.current) - middleOf(strip)
  }, [isCurrent])
  return entry
}

function middleOf(element: Element) {
  const { left, right } = element.getBoundingClientRect()
  return (left + right) / 2
}
