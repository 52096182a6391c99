import { toLatinDigits } from '../../records/digits'

/** What a search compares: as the back end's do, it makes no difference between "е" and "ё". */
export const toSearchText = (text: string) => toLatinDigits(text.toLowerCase()).replaceAll('ё', 'е')
