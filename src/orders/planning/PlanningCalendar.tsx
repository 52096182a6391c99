import { type Calendar, createCalendar, destroyCalendar, Interaction, ResourceTimeline } from '@event-calendar/core'
import { useEffectEvent, useLayoutEffect, useRef } from 'react'
import type { ServicePost } from '../../../records/catalogues'
import type { OrderPlanningUpdate } from '../../../records/orders'
import { shortDateFormat } from '../../i18n/formatDate'
import { formatLocale, hasOwnFormats } from '../../i18n/perLocale'
import { markForTranslation, translate } from '../../i18n/translate'
import { withSoftHyphens } from '../../i18n/withSoftHyphens'
import { Card } from '../../ui/Card'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { EventBubble } from './EventBubble'
import './planningCalendar.css'
import { nearestShown, type PlanningEvent, shownHours } from './planningEvents'
import type { ShownDays } from './usePlan'

export type PlanningView = 'resourceTimelineDay' | 'resourceTimelineWeek'

interface PlanningCalendarProps {
  /** The rows. */
  posts: ServicePost[]
  events: PlanningEvent[]
  /** There are no events yet. */
  loading: boolean
  /** Those of the shown days are on their way. */
  pending: boolean
  view: PlanningView
  onDaysChange: (days: ShownDays) => void
  onMove: (orderId: string, change: OrderPlanningUpdate) => void
  /** Missing where the user may not open orders. */
  onOpen?: (orderId: string) => void
}

/** The calendar component, made once and told of every change. */
export function PlanningCalendar({ posts, events, loading, pending, view, onDaysChange, onMove, onOpen }: PlanningCalendarProps) {
  const box = useRef<HTMLDivElement>(null)
  const calendar = useRef<Calendar>(null)

  const changeDays = useEffectEvent(onDaysChange)
  /** When the last drag ended. */
  const releasedAt = useRef(-Infinity)
  const release = ({ jsEvent }: Calendar.EventDragInfo) => void (releasedAt.current = jsEvent.timeStamp)
  const open = useEffectEvent(({ event, jsEvent }: Calendar.EventClickInfo) => {
    // The end of a drag counts as a click, too, and so does a finger that has rested on an event to read it. Neither is
    // meant to open the order.
    if (jsEvent.timeStamp - releasedAt.current > 100) onOpen?.(String(event.id))
  })
  const drop = useEffectEvent(({ event, oldEvent, newResource, view: shown, revert }: Calendar.EventDropInfo) => {
    const isMoved = Number(event.start) !== Number(oldEvent.start)
    // What began before the shown days goes on doing so.
    const start = isMoved && oldEvent.start >= shown.activeStart ? nearestShown(event.start, shown, SLOT_MINUTES) : event.start
    const change: OrderPlanningUpdate = {
      ...(Number(start) !== Number(oldEvent.start) && { PlannedStartAt: start.toISOString() }),
      ...(newResource && { AssignedPostId: String(newResource.id) }),
    }
    // A finger that only rests on an event drags it, too, but to nowhere.
    if (Object.keys(change).length) onMove(String(event.id), change)
    else revert()
  })
  const stretch = useEffectEvent(({ event, oldEvent, view: shown, revert }: Calendar.EventResizeInfo) => {
    const end = nearestShown(event.end, shown)
    if (Number(end) === Number(oldEvent.end)) revert()
    else onMove(String(event.id), { PlannedDurationMinutes: Math.round((Number(end) - Number(event.start)) / 60_000) })
  })

  const create = useEffectEvent((place: HTMLElement) =>
    createCalendar(place, [ResourceTimeline, Interaction], {
      ...workingDay,
      view,
      locale: formatLocale(),
      ...(hasOwnFormats() ? {} : numericDates),
      dayHeaderFormat: (day) => `${translate(weekdays[day.getDay()]!)} ${shortDateFormat().format(day)}`,
      buttonText: (texts) => ({ ...texts, prev: translate('Назад'), next: translate('Вперёд'), today: translate('Сегодня') }),
      datesSet: ({ start, end }) => changeDays({ from: start.toISOString(), to: end.toISOString() }),
      eventDrop: (info) => drop(info),
      eventResize: (info) => stretch(info),
      eventDragStop: release,
      eventResizeStop: release,
      eventClick: onOpen && ((info) => open(info)),
      eventDidMount: markEvent,
    }),
  )

  // All before the page is drawn: events appear together with their rows.
  useLayoutEffect(() => {
    const created = create(box.current!)
    calendar.current = created
    const stopCleaning = keepFreeOfTableRoles(box.current!)
    // A step to other days is read aloud, too.
    box.current!.querySelector('.ec-title')!.ariaLive = 'polite'
    const toolbar = box.current!.querySelector('.ec-toolbar')!
    toolbar.ariaLabel = translate('Период')
    // Left open overnight, the component would keep "Сегодня" barred: it looks whether that button leads anywhere only when an option is set.
    for (const type of ['pointerenter', 'focusin']) toolbar.addEventListener(type, () => created.setOption('validRange', {}))
    const press = () => void (releasedAt.current = -Infinity)
    window.addEventListener('pointerdown', press)
    return () => {
      stopCleaning()
      window.removeEventListener('pointerdown', press)
      void destroyCalendar(created)
    }
  }, [])
  useLayoutEffect(() => {
    const main = box.current!.querySelector('.ec-main')!
    const fit = () => fitSlots(calendar.current!, main, view)
    // First the width: the view scrolls to today by it.
    fit()
    calendar.current!.setOption('view', view)
    const observer = new ResizeObserver(fit)
    observer.observe(main)
    return () => observer.disconnect()
  }, [view])
  useLayoutEffect(() => void calendar.current?.setOption('resources', posts.map(({ Id, Name }) => ({ id: Id, title: withSoftHyphens(Name, 12) }))), [posts])
  useLayoutEffect(() => showEvents(calendar.current!, events), [events])

  return (
    <Card className="relative overflow-hidden p-0">
      {loading && <Skeleton rows={posts.length} className="absolute inset-x-4 bottom-4" />}
      <div ref={box} aria-busy={pending} data-empty={loading || undefined} />
      <EventBubble calendar={box} events={events} />
    </Card>
  )
}

const wholeDate = { day: '2-digit', month: '2-digit', year: 'numeric' } as const
const numericDates: Calendar.Options = { titleFormat: wholeDate, dayHeaderAriaLabelFormat: wholeDate }

/** As short as they are written, Sunday first. */
const weekdays = [
  markForTranslation('вс'),
  markForTranslation('пн'),
  markForTranslation('вт'),
  markForTranslation('ср'),
  markForTranslation('чт'),
  markForTranslation('пт'),
  markForTranslation('сб'),
]

const SLOT_MINUTES = 30

const workingDay: Calendar.Options = {
  firstDay: 1,
  headerToolbar: { start: 'prev,next today', center: 'title', end: '' },
  slotDuration: { minutes: SLOT_MINUTES },
  slotMinTime: { minutes: shownHours.from * 60 },
  slotMaxTime: { minutes: shownHours.to * 60 },
  scrollTime: { minutes: shownHours.from * 60 },
  nowIndicator: true,
  editable: true,
  eventResizableFromStart: false,
  selectable: false,
  longPressDelay: 300,
  // Without the time, which the axis shows, a drop takes half as long.
  eventContent: ({ event }) => ({ domNodes: [document.createTextNode(String(event.title)), readAloud(`, ${String(event.extendedProps.place)}`)] }),
  views: { resourceTimelineWeek: { slotLabelInterval: '02:00' } },
}

function readAloud(text: string) {
  const span = document.createElement('span')
  span.className = 'sr-only'
  span.textContent = text
  return span
}

const SLOTS_OF_A_DAY = ((shownHours.to - shownHours.from) * 60) / SLOT_MINUTES
/** A half-hour is at least so wide that an order of an hour shows its number, and a finger can move it. */
const slots = {
  resourceTimelineDay: { count: SLOTS_OF_A_DAY, leastWidth: 31 },
  resourceTimelineWeek: { count: 7 * SLOTS_OF_A_DAY, leastWidth: 16 },
}

/** The shown days fill the sheet. Where they have no room, it scrolls sideways. */
function fitSlots(calendar: Calendar, main: Element, view: PlanningView) {
  const { count, leastWidth } = slots[view]
  const room = main.clientWidth - (main.querySelector<HTMLElement>('.ec-sidebar')?.offsetWidth ?? 0)
  calendar.setOption('slotWidth', Math.max(room / count, leastWidth))
}

/** Events that haven't changed aren't drawn anew, so that the keyboard keeps its place. */
function showEvents(calendar: Calendar, events: PlanningEvent[]) {
  const shown = new Map(calendar.getEvents().map((event) => [event.id, event]))
  if (shown.size !== events.length || events.some((event) => !shown.has(event.id))) {
    calendar.setOption('events', events)
    return
  }
  for (const event of events) {
    if (!isSame(shown.get(event.id)!, event)) calendar.updateEvent(event)
  }
}

const isSame = (shown: Calendar.Event, event: PlanningEvent) =>
  Number(shown.start) === Date.parse(event.start) &&
  Number(shown.end) === Date.parse(event.end) &&
  shown.resourceIds[0] === event.resourceIds[0] &&
  shown.title === event.title &&
  shown.extendedProps.place === event.extendedProps.place &&
  shown.classNames[0] === event.className

/** Lets the element tell its order, and the keyboard reach it, even where it opens nothing. */
function markEvent({ el, event }: Calendar.EventDidMountInfo) {
  if (event.display !== 'auto') return
  el.dataset.order = String(event.id)
  el.tabIndex = 0
  el.querySelector<HTMLElement>('.ec-event-body')!.dir = 'auto'
}

/** The component calls itself a table, but lacks the rows of one: read aloud, it would be a broken one. */
function keepFreeOfTableRoles(box: HTMLElement) {
  const observer = new MutationObserver(() => {
    for (const element of box.querySelectorAll('[role]:not([role=button])')) {
      for (const attribute of ['role', 'aria-colindex', 'aria-colspan']) element.removeAttribute(attribute)
    }
  })
  observer.observe(box, { childList: true, subtree: true })
  return () => observer.disconnect()
}
