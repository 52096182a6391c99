/**
 * Turns an age in days, fractions included, into a UTC ISO timestamp.
 */
const DAY = 24 * 60 * 60 * 1000
export const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString()
