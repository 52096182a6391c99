import { toLatinDigits } from '../../../records/digits'
import { toSearchText } from '../../i18n/toSearchText'

/** The rows of which one of the texts holds the searched one. A phone is given as `phoneNumber` as well, and is found however it is written. */
export function searchRows<Row>(rows: Row[], search: string, textsOf: (row: Row) => (string | null)[]): Row[] {
  const wanted = toSearchText(search)
  if (!wanted) return rows
  const spellings = /^[\d\s()+-]*\d[\d\s()+-]*$/.test(wanted) ? [wanted, ...numberSpellings(wanted.replace(/\D/g, ''))] : [wanted]
  return rows.filter((row) =>
    textsOf(row).some((text) => {
      const searched = text && toSearchText(text)
      return searched && spellings.some((spelling) => searched.includes(spelling))
    }),
  )
}

/** People write a phone from +7, 7 or 8, or leave that out. */
const numberSpellings = (digits: string) => (digits.startsWith('8') ? [digits, `+7${digits.slice(1)}`] : [digits])

/** "+79005550102" */
export const phoneNumber = (phone: string | null) => phone && `+${toLatinDigits(phone).replace(/\D/g, '').replace(/^8?(?=\d{10}$)/, '7')}`
