import { endOfPhone } from '../../../records/digits'
import { toSearchText } from '../../i18n/toSearchText'

/** The rows of which one of the texts holds the searched one, or the phone, in whatever way either is written. */
export function searchRows<Row>(rows: Row[], search: string, textsOf: (row: Row) => (string | null)[], phoneOf?: (row: Row) => string | null): Row[] {
  const wanted = toSearchText(search)
  if (!wanted) return rows
  const holds = (text: string | null | undefined) => text && toSearchText(text).includes(wanted)
  const digits = /^[\d\s()+-]+$/.test(wanted) ? digitsOf(wanted) : ''
  return rows.filter((row) => {
    if (textsOf(row).some(holds)) return true
    const phone = phoneOf?.(row)
    return phone && (holds(phone) || (digits && holdsNumber(digitsOf(toSearchText(phone)), digits)))
  })
}

const digitsOf = (text: string) => text.replace(/\D/g, '')

/** People write a phone from +7, 7 or 8 on, or leave that out. */
const holdsNumber = (phone: string, digits: string) =>
  phone.includes(digits.length > 8 ? endOfPhone(digits) : digits) ||
  (/^[78]\d/.test(digits) && phone.replace(/^[78](?=\d{10})/, '').startsWith(digits.slice(1)))
