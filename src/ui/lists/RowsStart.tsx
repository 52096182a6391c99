import { useEffect, useRef } from 'react'

/**
 * Stands above the rows of a list, with a gap of 3 between them. When other rows come, the page scrolls back to their
 * beginning.
 */
export function RowsStart({ of: answers }: { of: string }) {
  const start = useRef<HTMLDivElement>(null)
  const former = useRef(answers)
  useEffect(() => {
    const areOthers = former.current !== '' && former.current !== answers
    former.current = answers
    if (areOthers && start.current && start.current.getBoundingClientRect().top < 0) start.current.scrollIntoView()
  }, [answers])
  return <div ref={start} className="-mt-3" />
}
