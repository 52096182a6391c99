import { clockOf, dayOf } from '../core/days'

const DAY = 24 * 60 * 60 * 1000

/** The shop's day so many days before today, "YYYY-MM-DD"; after it, if they are negative. */
export const shopDay = (before: number) => new Date(Date.parse(dayOf(new Date().toISOString())) - before * DAY).toISOString().slice(0, 10)

/** The moment at which the shop's clock shows a time of a day. */
export function shopTime(day: string, clock: string) {
  const asUtc = new Date(`${day}T${clock}:00Z`)
  const ahead = Date.parse(`${clockOf(asUtc.toISOString())}Z`) - asUtc.getTime()
  return new Date(asUtc.getTime() - ahead).toISOString()
}
