import { and, gte, lte, type SQL, sql } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import { IsDate } from 'typebox/format'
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

const momentFormat = new Intl.DateTimeFormat('ru-RU', { dateStyle: 'short', timeStyle: 'short', timeZone: settings.timeZone })
/** With the time of day: 05.01.2027, 14:30. */
export const writeMoment = (moment: string) => momentFormat.format(new Date(moment))

/** From one day to another, both included. A missing end is no bound. */
export interface Period {
  from?: string
  to?: string
}

/** The period that a query names; an end that is no day counts as missing. */
export const readPeriod = (from: string | undefined, to: string | undefined): Period => ({ from: readDay(from), to: readDay(to) })

const readDay = (text = '') => (IsDate(text) && !text.startsWith('0000') ? text : undefined)

/** Whether a moment falls into the period; written so that an index on the column serves. */
export const isMomentWithin = (moment: PgColumn | SQL, { from, to }: Period, timeZone = settings.timeZone) =>
  and(
    from ? sql`${moment} >= ${from}::date::timestamp at time zone ${timeZone}` : undefined,
    to ? sql`${moment} < (${to}::date + 1)::timestamp at time zone ${timeZone}` : undefined,
  )

export const isDayWithin = (day: PgColumn, { from, to }: Period) => and(from ? gte(day, from) : undefined, to ? lte(day, to) : undefined)
