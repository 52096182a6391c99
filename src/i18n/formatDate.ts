import { perLocale } from './perLocale'

const day = { day: '2-digit', month: '2-digit', year: 'numeric' } as const
const dayFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, day))
const minutes = { ...day, hour: '2-digit', minute: '2-digit' } as const
const momentFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, minutes))
const exactMomentFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, { ...minutes, second: '2-digit' }))

/** Without the year. */
export const shortDateFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, { day: '2-digit', month: '2-digit' }))

/** Two-digit day and month, four-digit year. A plain day is the same day everywhere, a moment the day it falls on here. */
export function formatDate(date: string): string {
  const isPlainDay = date.length === 'YYYY-MM-DD'.length
  return write(dayFormat(), new Date(isPlainDay ? `${date}T00:00` : date))
}

/** The day and the time, without seconds. */
export const formatDateTime = (moment: string): string => keepTimeWhole(write(momentFormat(), new Date(moment)))

export const formatDateTimeSeconds = (moment: string): string => keepTimeWhole(write(exactMomentFormat(), new Date(moment)))

/** A year typed as "27" is shown as 0027, or it would pass for 2027. */
function write(format: Intl.DateTimeFormat, date: Date) {
  if (date.getFullYear() > 999) return format.format(date)
  return format.formatToParts(date).map(({ type, value }) => (type === 'year' ? value.padStart(4, '0') : value)).join('')
}

/** In a narrow column "01/02/2027, 07:00 AM" breaks after the day, not before "AM". */
const keepTimeWhole = (text: string) => text.replace(/(?<=\d) (?=\D+$)/, '\u00a0')
