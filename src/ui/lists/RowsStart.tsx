import { useEffect, useRef } from 'react'

/** Stands above rows with a gap of 3. Other rows begin in view, however far down the former ones were read. */
export function RowsStart({ of: answers }: { of: string }) {
  const start = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (start.current && start.current.getBoundingClientRect().top < 0) start.current.scrollIntoView()
  }, [answers])
  return <div ref={start} className="-mt-3" />
}
