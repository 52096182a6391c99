import { toLatinDigits } from '../../records/digits'
import { markedLetters, withoutMark } from '../../records/markedLetters'

// Of an "İ", toLowerCase makes an "i" with a dot of its own.
const marks = new RegExp(`[ёı\u0307${markedLetters}]`, 'g')

/** What a search compares: as to the back end, "ё" and "е" are one to it, "ü" and "u", and a Turkish "İ" or "ı" and "i". */
export const toSearchText = (text: string) =>
  toLatinDigits(text.toLowerCase()).replace(marks, (sign) => (sign === 'ı' ? 'i' : sign === '\u0307' ? '' : withoutMark(sign)))
