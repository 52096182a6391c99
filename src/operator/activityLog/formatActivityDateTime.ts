import { perLocale } from '../../i18n/perLocale'

const part = '2-digit'
const momentFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, { day: part, month: part, year: part, hour: part, minute: part, second: part }))

/** To the second, and short enough for a narrow column. */
export const formatActivityDateTime = (moment: string) => momentFormat().format(new Date(moment))
