import { writeSum } from '../../documents/figures'

type Forms = [one: string, few: string, many: string]

const units = ['', 'один', 'два', 'три', 'четыре', 'пять', 'шесть', 'семь', 'восемь', 'девять']
const teens = ['десять', 'одиннадцать', 'двенадцать', 'тринадцать', 'четырнадцать', 'пятнадцать', 'шестнадцать', 'семнадцать', 'восемнадцать', 'девятнадцать']
const tens = ['', '', 'двадцать', 'тридцать', 'сорок', 'пятьдесят', 'шестьдесят', 'семьдесят', 'восемьдесят', 'девяносто']
const hundreds = ['', 'сто', 'двести', 'триста', 'четыреста', 'пятьсот', 'шестьсот', 'семьсот', 'восемьсот', 'девятьсот']
/** What each three digits count, from the right; the last three count the roubles themselves. */
const thousands: (Forms | undefined)[] = [
  undefined,
  ['тысяча', 'тысячи', 'тысяч'],
  ['миллион', 'миллиона', 'миллионов'],
  ['миллиард', 'миллиарда', 'миллиардов'],
  ['триллион', 'триллиона', 'триллионов'],
  ['квадриллион', 'квадриллиона', 'квадриллионов'],
  ['квинтиллион', 'квинтиллиона', 'квинтиллионов'],
]

/** A sum as contracts name it: "20 310,00 ( двадцать тысяч триста десять ) рублей 00 копеек". */
export function writeSumInWords(sum: number) {
  const [roubles, kopecks] = Math.abs(sum).toFixed(2).split('.') as [string, string]
  const groups = roubles.padStart(3 * Math.ceil(roubles.length / 3), '0').match(/\d{3}/g)!
  const words = groups.flatMap((group, at) => writeGroup(group, groups.length - 1 - at))
  const inWords = [...(sum < 0 ? ['минус'] : []), ...(words.length ? words : ['ноль'])].join(' ')
  return [
    writeSum(sum),
    // No line begins with the closing bracket.
    `(\u00a0${inWords}\u00a0)`,
    formFor(roubles, ['рубль', 'рубля', 'рублей']),
    kopecks,
    formFor(kopecks, ['копейка', 'копейки', 'копеек']),
  ].join(' ')
}

function writeGroup(digits: string, power: number): string[] {
  if (digits === '000') return []
  const [hundred, ten, unit] = [...digits].map(Number) as [number, number, number]
  const lessThanTwenty = ten === 1 ? teens[unit]! : units[unit]!
  // Thousands are feminine in Russian.
  const counted = power === 1 && ten !== 1 ? lessThanTwenty.replace('один', 'одна').replace('два', 'две') : lessThanTwenty
  return [hundreds[hundred]!, tens[ten]!, counted, thousands[power] ? formFor(digits, thousands[power]) : ''].filter(Boolean)
}

const plurals = new Intl.PluralRules('ru')
/** The last two digits decide. */
function formFor(digits: string, [one, few, many]: Forms) {
  const category = plurals.select(Number(digits.slice(-2)))
  return category === 'one' ? one : category === 'few' ? few : many
}
