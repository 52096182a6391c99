import { formatNumber } from '../i18n/formatNumber'
import { translateServerMessage } from '../i18n/translate'

/** The back end writes the terms of pay as its documents print them, "12 % от 1 250,5 ₽": the screen has its own words and numbers. */
export const translatePayTerms = (terms: string) =>
  translateServerMessage(terms.replace(/\d+(?:\s\d{3})*(?:,\d+)?/g, translateNumber)).replaceAll(' ₽', '\u00A0₽')

const translateNumber = (russian: string) => formatNumber(Number(russian.replace(/\s/g, '').replace(',', '.')))
