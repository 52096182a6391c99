/** The letters of Russian number plates: Latin capitals, each with the Cyrillic twin that the plate means. */
const plateLetterMap: Record<string, string> = {
  A: 'А', B: 'В', E: 'Е', K: 'К', M: 'М', H: 'Н', O: 'О', P: 'Р', C: 'С', T: 'Т', Y: 'У', X: 'Х',
}
const latinTwins = Object.fromEntries(Object.entries(plateLetterMap).map(([latin, cyrillic]) => [cyrillic, latin]))

/**
 * Seventeen signs without I, O and Q, of which the last four are digits. They may be printed with gaps, but never begin or
 * end inside a word: the other words of a document would add up to a VIN.
 */
const vinPattern = /(?<!\w)(?:[A-HJ-NPR-Z\d]\s*){13}(?:\d\s*){4}(?!\w)/

/** A letter, three digits, two letters and the region. The letter O is often read as a zero. */
const platePattern = /([ABEKMHOPCTYX0])(\d{3})([ABEKMHOPCTYX0]{2})(\d{2,3})/

/** The first VIN in a recognised text. */
export function findVin(recognised: string): string | undefined {
  // No VIN holds its own label, since it has no I.
  const text = toLatinCapitals(recognised).replaceAll('VIN', ' ')
  return vinPattern.exec(text)?.[0].replace(/\s/g, '')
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

const toLatinLookalikes = (text: string) => text.replace(/[А-Я]/g, (letter) => latinTwins[letter] ?? letter)

const toCyrillicPlate = (letters: string) => letters.replaceAll('0', 'O').replace(/[A-Z]/g, (letter) => plateLetterMap[letter] ?? letter)
