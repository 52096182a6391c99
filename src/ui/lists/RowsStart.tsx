import { useEffect, useRef } from 'react'

/** Stands above rows with a gap of 3. Other rows begin in view, however far down the former ones were read. */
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
