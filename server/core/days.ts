import { settings } from './settings'

/* Calendar days, "YYYY-MM-DD", as the service's time zone counts them. */

const dayFormat = new Intl.DateTimeFormat('en-CA', { dateStyle: 'short', timeZone: settings.timeZone })
/** The day on which a moment falls. */
export const dayOf = (moment: string) => dayFormat.format(new Date(moment))

/** As people write it: 05.01.2027. */
export function writeDay(day: string): string
export function writeDay(day: string | null): string | undefined
export function writeDay(day: string | null) {
  return day?.split('-').toReversed().join('.')
}
