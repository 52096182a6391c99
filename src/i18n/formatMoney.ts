import { withMinusSign } from '../../records/money'
import { isolate } from './isolate'
import { perLocale } from './perLocale'

const moneyFormat = perLocale((locale) => new Intl.NumberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 2 }))

/** Always with kopecks, so that amounts line up. */
export const formatMoney = (amount: number): string => withMinusSign(moneyFormat().format(amount))

/** The no-break space keeps the sign beside its amount. In Arabic, too, it stands behind. */
export const withRoubleSign = (amount: string): string => isolate(`${amount}\u00A0₽`)

export const formatMoneyRub = (amount: number): string => withRoubleSign(formatMoney(amount))
