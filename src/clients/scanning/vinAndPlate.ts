import { plateLetters } from '../../../records/plates'

const { latin, cyrillic } = plateLetters

/** Seventeen signs without I, O and Q. The first three name the maker, never by digits alone, and the last four are digits. */
const vinPattern = /^(?!\d{3})[A-HJ-NPR-Z\d]{13}\d{4}$/

/**
 * A VIN may be printed in three pieces: maker, model and number. From more pieces, other figures of a type plate could add
 * up to one.
 */
const VIN_PIECES = 3

/** A letter, three digits, two letters and the region. The letter O is often read as a zero. */
const platePattern = /([ABEKMHOPCTYX0])(\d{3})([ABEKMHOPCTYX0]{2})(\d{2,3})/

/** The first VIN in a recognised text. */
export function findVin(recognised: string): string | undefined {
  // No VIN holds its own label, since it has no I.
  const words = toLatinCapitals(recognised).replaceAll('VIN', ' ').split(/\s+/)
  const joined = Array.from({ length: VIN_PIECES }, (_, more) => words.map((_word, first) => words.slice(first, first + more + 1).join('')))
  return joined.flat().find((text) => vinPattern.test(text))
}

/** The first Russian number plate in a recognised text, in Cyrillic letters and without gaps. */
export function findPlate(recognised: string): string | undefined {
  const plate = platePattern.exec(toLatinCapitals(recognised).replace(/\s/g, ''))
  if (!plate) return undefined
  const [, series = '', number = '', letters = '', region = ''] = plate
  return toCyrillicPlate(series) + number + toCyrillicPlate(letters) + region
}

/** Capitals, digits and gaps: all else is dirt, frames and punctuation. */
const toLatinCapitals = (text: string) => toLatinLookalikes(text.toUpperCase()).replace(/[^A-Z\d\s]/g, '')

const toLatinLookalikes = (text: string) => text.replace(/[А-Я]/g, (letter) => latin[cyrillic.indexOf(letter)] ?? letter)

const toCyrillicPlate = (letters: string) => letters.replaceAll('0', 'O').replace(/[A-Z]/g, (letter) => cyrillic[latin.indexOf(letter)] ?? letter)
