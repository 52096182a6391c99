import { toLatinDigits } from '../../records/digits'

/** What a search compares: as the back end's do, it makes no difference between "е" and "ё", nor between a Turkish "İ" or "ı" and "i". */
export const toSearchText = (text: string) =>
  // Of an "İ", toLowerCase makes an "i" with a dot of its own.
  toLatinDigits(text.toLowerCase()).replaceAll('ё', 'е').replaceAll('ı', 'i').replaceAll('\u0307', '')
