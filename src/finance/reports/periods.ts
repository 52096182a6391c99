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

/** So many years, months and days before today. A day that the month lacks becomes one of the next month. */
export function isoDateBefore({ years = 0, months = 0, days = 0 }): string {
  const today = new Date()
  return toIsoDate(new Date(today.getFullYear() - years, today.getMonth() - months, today.getDate() - days))
}

export const todayIsoDate = () => isoDateBefore({})

/** The first day of the current month, or of one before it. */
export function monthStartIsoDate(monthsAgo = 0): string {
  const today = new Date()
  return toIsoDate(new Date(today.getFullYear(), today.getMonth() - monthsAgo, 1))
}
