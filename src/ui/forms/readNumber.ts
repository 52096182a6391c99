/** "12.345" of 12.345,50 and "12,34,567" of 12,34,567.50: so our own screens write money in some languages. */
const groupedThousands = /^-?\d{1,3}(?:(?:\.\d{3})+(?=,)|(?:,\d{2,3})*,\d{3}(?=\.))/
/** A whole number has no thousandths: 12,345 and 1,23,456 are that many. */
const groupSign = /[.,](?=(?:\d\d,)*\d{3}\b)/g

/** A number as people write it: with blanks between the thousands, and a comma or a point before the fraction. */
export function readNumber(text: string, integer?: boolean): number | null {
  const digits = text.replace(/\s/g, '').replace(groupedThousands, (thousands) => thousands.replace(/[.,]/g, ''))
  const number = Number.parseFloat((integer ? digits.replace(groupSign, '') : digits).replace(',', '.'))
  if (Number.isNaN(number)) return null
  return integer ? Math.trunc(number) : number
}
