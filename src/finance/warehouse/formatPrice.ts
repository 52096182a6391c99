import { perLocale } from '../../i18n/perLocale'

const priceFormat = perLocale((locale) => new Intl.NumberFormat(locale))

/** What one piece has cost, as short as it can be written. */
export const formatPrice = (price: number): string => priceFormat().format(price)
