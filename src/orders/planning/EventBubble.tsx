import { type RefObject, useEffect, useReducer, useState } from 'react'
import { perLocale } from '../../i18n/perLocale'
import type { PlanningEvent } from './planningEvents'

const timeFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, { hour: '2-digit', minute: '2-digit' }))

interface EventBubbleProps {
  /** Where the calendar is. Its events name their order in `data-order`. */
  calendar: RefObject<HTMLElement | null>
  events: PlanningEvent[]
}

/** The time and the whole title of the event under the mouse, the finger or the keyboard: most have no room for it. */
export function EventBubble({ calendar, events }: EventBubbleProps) {
  const place = usePointedEvent(calendar)
  const event = events.find(({ id }) => id === place?.dataset.order)
  if (!place?.isConnected || !event) return null

  const { left, top } = place.getBoundingClientRect()
  return (
    <div
      key={event.id}
      role="tooltip"
      // Above: a finger would cover what is below. A mouse that only passes by opens none.
      className="pointer-events-none animate-[dialog_150ms_ease-out_200ms_backwards] fixed z-30 w-max max-w-72 -translate-y-full rounded-small bg-surface px-3 py-2 text-xs shadow-float"
      style={{ left: `clamp(8px, ${left}px, 100vw - 18rem - 8px)`, top: top - 6 }}
    >
      <p className="font-semibold">{timeFormat().formatRange(new Date(event.start), new Date(event.end))}</p>
      <p className="wrap-break-word">{event.title}</p>
    </div>
  )
}

/** The calendar's elements aren't made by React, so the box around them listens. */
function usePointedEvent(calendar: RefObject<HTMLElement | null>) {
  const [pointed, setPointed] = useState<HTMLElement | null>(null)
  const [, followScroll] = useReducer((scrolls: number) => scrolls + 1, 0)

  useEffect(() => {
    const box = calendar.current!
    const listening = new AbortController()
    const { signal } = listening
    const show = ({ target }: Event) => setPointed((target as Element).closest<HTMLElement>('[data-order]'))
    const hide = () => setPointed(null)

    for (const type of ['pointerover', 'focusin']) box.addEventListener(type, show, { signal })
    for (const type of ['pointerleave', 'focusout']) box.addEventListener(type, hide, { signal })
    // While a finger drags, `pointerover` still names the place where it began.
    box.addEventListener('touchmove', hide, { signal, passive: true })
    window.addEventListener('keydown', ({ key }) => key === 'Escape' && hide(), { signal })
    window.addEventListener('scroll', followScroll, { signal, capture: true })
    return () => listening.abort()
  }, [calendar])

  return pointed
}
