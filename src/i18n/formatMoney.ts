import { perLocale } from './perLocale'

const moneyFormat = perLocale((locale) => new Intl.NumberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 2 }))

/** Always with kopecks, so that amounts line up. */
export const formatMoney = (amount: number): string => moneyFormat().format(amount)

/** The no-break space keeps the sign beside its amount. */
export const formatMoneyRub = (amount: number): string => `${formatMoney(amount)}\u00A0₽`
