import { withMinusSign } from '../../records/money'

const sumFormat = new Intl.NumberFormat('ru-RU', { minimumFractionDigits: 2, maximumFractionDigits: 2 })
export const writeSum = (sum: number) => withMinusSign(sumFormat.format(sum))

/** Prices and rates may be finer than a kopeck. */
const priceFormat = new Intl.NumberFormat('ru-RU', { minimumFractionDigits: 2, maximumFractionDigits: 4 })
export const writePrice = (price: number) => withMinusSign(priceFormat.format(price))

const numberFormat = new Intl.NumberFormat('ru-RU', { maximumFractionDigits: 4 })
export const writeNumber = (value: number) => withMinusSign(numberFormat.format(value))
