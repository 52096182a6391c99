import { useCallback, useEffect, useState } from 'react'

/** How far beyond the view rows are drawn. */
const DRAWN_AROUND = '800px 0px'

/** By record: whoever comes back to a list finds it as long as he has left it, with the same rows drawn. */
const rooms = new WeakMap<object, number | null>()

/**
 * Only the rows around the view are drawn: a long list would freeze the page. For each other one an empty row keeps `room`, its
 * height in pixels; it is null while the row is drawn. `place` is the ref of the row's element, which has to stay the same.
 * A row that comes to the start of the list is drawn at once, and one that never was has the `expected` height.
 */
export function useRowRoom(record: object, isAtStart: boolean, expected: number) {
  const [room, setRoom] = useState(() => (rooms.has(record) ? rooms.get(record)! : isAtStart ? null : expected))
  useEffect(() => void rooms.set(record, room), [record, room])
  const [wasAtStart, setWasAtStart] = useState(isAtStart)
  if (wasAtStart !== isAtStart) {
    setWasAtStart(isAtStart)
    if (isAtStart) setRoom(null)
  }
  const place = useCallback((row: HTMLElement | null) => (row ? watch(row, setRoom) : undefined), [])
  return { room, place }
}

type Report = (step: (room: number | null) => number | null) => void

const reports = new WeakMap<Element, Report>()
/** One for all rows of a page, which scrolls by itself. */
const observers = new WeakMap<Element, IntersectionObserver>()

function watch(row: HTMLElement, report: Report) {
  const page = row.closest('main')
  let observer = observers.get(page ?? document.body)
  if (!observer) {
    observer = new IntersectionObserver(reportRows, { root: page, rootMargin: DRAWN_AROUND })
    observers.set(page ?? document.body, observer)
  }
  reports.set(row, report)
  observer.observe(row)
  return () => observer.unobserve(row)
}

function reportRows(entries: IntersectionObserverEntry[]) {
  // A dialog may belong to a row, and holds what was typed.
  const isDialogOpen = document.documentElement.hasAttribute('data-dialog-open')
  for (const { target, isIntersecting, boundingClientRect } of entries) {
    const staysDrawn = isIntersecting || isDialogOpen || target.contains(document.activeElement)
    reports.get(target)!((room) => (isIntersecting ? null : (room ?? (staysDrawn ? null : boundingClientRect.height))))
  }
}
