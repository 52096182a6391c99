/* Calendar days as the user's device counts them, "YYYY-MM-DD", and the periods that reports offer. */

export interface ReportPeriod {
  /** Both days are included; an empty one is no bound. */
  dateFrom: string
  dateTo: string
}

/** A button that fills in a period. */
export interface PeriodPreset {
  label: string
  from: () => string
  /** Today, unless it says otherwise. */
  to?: () => string
}

export const toIsoDate = (date: Date): string => [date.getFullYear(), date.getMonth() + 1, date.getDate()].map((part) => String(part).padStart(2, '0')).join('-')

/** So many years and days before today. A year before 29 February is 1 March. */
export function isoDateBefore({ years = 0, days = 0 }): string {
  const today = new Date()
  return toIsoDate(new Date(today.getFullYear() - years, today.getMonth(), today.getDate() - days))
}

export const todayIsoDate = () => isoDateBefore({})

/** The first day of the current month, or of one before it. */
export function monthStartIsoDate(monthsAgo = 0): string {
  const today = new Date()
  return toIsoDate(new Date(today.getFullYear(), today.getMonth() - monthsAgo, 1))
}

/** The same day of the month before; its last one if it is shorter, so that the whole of the present month is in the period. */
export function monthAgoIsoDate(): string {
  const today = new Date()
  const day = new Date(today.getFullYear(), today.getMonth(), 0)
  day.setDate(Math.min(day.getDate(), today.getDate()))
  return toIsoDate(day)
}
