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
  return dayFormat().format(new Date(isPlainDay ? `${date}T00:00` : date))
}

/** The day and the time, without seconds. */
export const formatDateTime = (moment: string): string => keepTimeWhole(momentFormat().format(new Date(moment)))

export const formatDateTimeSeconds = (moment: string): string => keepTimeWhole(exactMomentFormat().format(new Date(moment)))

/** In a narrow column "01/02/2027, 07:00 AM" breaks after the day, not before "AM". */
const keepTimeWhole = (text: string) => text.replace(/(?<=\d) (?=\D+$)/, '\u00a0')
