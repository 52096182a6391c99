import { perLocale } from '../i18n/perLocale'

const timeFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, { dateStyle: 'short', timeStyle: 'short' }))

export const formatMessageTime = (moment: string) => timeFormat().format(new Date(moment))
