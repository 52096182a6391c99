import { withMinusSign } from '../../records/money'
import { isolate } from './isolate'
import { perLocale } from './perLocale'

const moneyFormat = perLocale((locale) => new Intl.NumberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 2 }))

/** Always with kopecks, so that amounts line up. */
export const formatMoney = (amount: number): string => withMinusSign(moneyFormat().format(amount))

const priceFormat = perLocale((locale) => new Intl.NumberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 3 }))

/** A price for one piece or hour may be finer than a kopeck. */
export const formatPrice = (price: number): string => withMinusSign(priceFormat().format(price))

/** The no-break space keeps the sign beside its amount. In Arabic, too, it stands behind. */
export const withRoubleSign = (amount: string): string => isolate(`${amount}\u00A0₽`)

export const formatMoneyRub = (amount: number): string => withRoubleSign(formatMoney(amount))
