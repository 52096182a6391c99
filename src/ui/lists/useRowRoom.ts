import { useCallback, useEffect, useState } from 'react'

/** How far beyond the view rows are drawn. */
const DRAWN_AROUND = '800px 0px'

/** By record: whoever comes back to a list finds it as long as he has left it, with the same rows drawn. */
const rooms = new WeakMap<object, number | null>()

/**
 * Only the rows around the view are drawn: a long list would freeze the page. For each other one an empty row keeps `room`, its
 * height in pixels; it is null while the row is drawn. `place` is the ref of the row's element, which has to stay the same.
 * A row that comes to the start of the list is drawn at once, and one that was never drawn has the `expected` height.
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

type SetRoom = (step: (room: number | null) => number | null) => void

/** One for all rows of a page, which scrolls by itself. */
const observers = new WeakMap<Element, IntersectionObserver>()
const reports = new WeakMap<Element, (entry: IntersectionObserverEntry) => void>()
const reportRows = (entries: IntersectionObserverEntry[]) => entries.forEach((entry) => reports.get(entry.target)!(entry))

function watch(row: HTMLElement, setRoom: SetRoom) {
  const page = row.closest('main')
  const observer = observers.get(page ?? document.body) ?? new IntersectionObserver(reportRows, { root: page, rootMargin: DRAWN_AROUND })
  observers.set(page ?? document.body, observer)

  let wasNear = false
  reports.set(row, ({ isIntersecting, boundingClientRect }) => {
    if (isIntersecting) setRoom(() => null)
    else if (wasNear && !isInUse(row)) setRoom((room) => room ?? boundingClientRect.height)
    wasNear ||= isIntersecting
  })
  observer.observe(row)
  return () => observer.unobserve(row)
}

/** A dialog may belong to any row, and holds what was typed. */
const isInUse = (row: Element) => row.contains(document.activeElement) || document.documentElement.hasAttribute('data-dialog-open')
