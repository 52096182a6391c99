import type { ServicePost } from '../../../records/catalogues'
import type { OrderPlanningEntry } from '../../../records/orders'
import { orderStatusLabels, USUAL_MINUTES } from '../../../records/orders'
import { perLocale } from '../../i18n/perLocale'
import { translate } from '../../i18n/translate'
import { orderStatusClass } from '../../ui/Badge'

/** An order on the calendar, as the calendar component takes it. */
export interface PlanningEvent {
  id: string
  resourceIds: string[]
  /** On the clock of the shop's own wall, "YYYY-MM-DDTHH:mm:ss": given a moment, the component errs by an hour across the change to summer time. */
  start: string
  end: string
  title: string
  className: string
  /** When and where, to be read aloud: the eye sees it by the event's place. */
  extendedProps: { place: string }
}

const spanFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, { day: '2-digit', month: '2-digit', hour: '2-digit', minute: '2-digit' }))

/** Nothing for an order that still lacks its time or its post. */
export function toPlanningEvents(entry: OrderPlanningEntry, posts: ServicePost[]): PlanningEvent[] {
  const { Id, PlannedStartAt, PlannedDurationMinutes, AssignedPostId, Status } = entry
  if (!PlannedStartAt || !AssignedPostId) return []
  const start = Date.parse(PlannedStartAt)
  const end = start + (PlannedDurationMinutes ?? USUAL_MINUTES) * 60_000
  return [
    {
      id: Id,
      resourceIds: [AssignedPostId],
      start: toWallClock(start),
      end: toWallClock(end),
      title: formatPlanningEventTitle(entry),
      className: orderStatusClass(Status),
      extendedProps: { place: `${spanFormat().formatRange(start, end)}, ${posts.find((post) => post.Id === AssignedPostId)?.Name ?? ''}` },
    },
  ]
}

/** The part of each day that the calendar shows, from hour to hour. */
export const shownHours = { from: 8, to: 22 }

/**
 * The nearest time at which the calendar shows something that was let go beside its days and hours: so many minutes before
 * their end at the latest.
 */
export function nearestShown(time: Date, days: { activeStart: Date; activeEnd: Date }, minutesLeft = 0) {
  const between = (least: number, value: number, most: number) => Math.min(Math.max(least, value), most)
  const day = new Date(between(days.activeStart.getTime(), time.getTime(), days.activeEnd.getTime() - 1))
  return new Date(between(day.setHours(shownHours.from, 0, 0, 0), time.getTime(), day.setHours(shownHours.to, -minutesLeft)))
}

function toWallClock(time: number) {
  const offsetMinutes = new Date(time).getTimezoneOffset()
  return new Date(time - offsetMinutes * 60_000).toISOString().slice(0, 'YYYY-MM-DDTHH:mm:ss'.length)
}

/** "4186 · Лебедева Анна · Kia Rio (А045НН) · Новый" */
export function formatPlanningEventTitle({ OrderNumber, ClientName, VehicleName, VehicleLicensePlate, Status }: OrderPlanningEntry) {
  const vehicle = VehicleName && VehicleLicensePlate ? `${VehicleName} (${VehicleLicensePlate})` : VehicleName
  return [OrderNumber, ClientName, vehicle, translate(orderStatusLabels[Status] ?? '')].filter(Boolean).join(' · ')
}
