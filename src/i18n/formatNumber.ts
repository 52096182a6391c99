import { withMinusSign } from '../../records/money'
import { perLocale } from './perLocale'

const numberFormat = perLocale((locale) => new Intl.NumberFormat(locale))

/** Counts, and quantities as short as they can be written. */
export const formatNumber = (value: number): string => withMinusSign(numberFormat().format(value))
