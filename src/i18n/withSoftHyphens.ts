import { currentLanguage, DEFAULT_LANGUAGE } from './languages'

const vowel = '[aeiouyäöüáéíóúâêîôûãõàèìòùæøœăąęėıəаеёиоуыэюяіїєўөүұәӯӣაეიოუաեէըիոօ]'
const stop = '[bcdfgkptvбвгдкпт]'
/** Before the sounds that a syllable begins with, but not within "ch", "ts" or "pr". At least three letters stand on either side. */
const syllableStart = new RegExp(
  `(?<=\\p{L}{3})(?!(?<=${stop})[lrлр]|(?<=[cpst])h|(?<=t)s|(?<=c)k|(?<=q)u)(?=(?:${stop}[lrлр]|(?!${vowel}|[йьъ])\\p{L})${vowel}\\p{L})`,
  'giu',
)

/** Where a word of so many letters is wider than its place, it breaks between two syllables: few browsers know these in all our languages. */
export const withSoftHyphens = (text: string, letters = 10) =>
  text.replace(/\p{L}+/gu, (word) => (word.length < letters ? word : word.replace(syllableStart, '\u00AD')))

/** For places that are made for Russian words: those fit, and longer ones may break. */
export const breakable = (text: string, letters?: number) => (currentLanguage() === DEFAULT_LANGUAGE ? text : withSoftHyphens(text, letters))
