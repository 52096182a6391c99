import { currentLocale } from '../../i18n/languages'
import type { Sort } from './RecordList'

/** Texts go by the alphabet of the language, numbers by their size, and yes comes before no. */
type Value = string | number | boolean | null

/** What each column is sorted by. One that is missing here goes by the field of its name. */
type Columns<Row, Key extends string> = Record<Exclude<Key, keyof Row>, (row: Row) => Value> & Partial<Record<Key, (row: Row) => Value>>

/** Sorts a whole list by one of its columns. Equal rows stay as they came. */
export function sortRows<Key extends string, Row extends Partial<Record<Key, Value>>>(
  rows: Row[],
  { sort, dir }: Sort<Key>,
  columns: Columns<Row, Key>,
  options?: Intl.CollatorOptions,
): Row[] {
  const alphabet = new Intl.Collator(currentLocale(), options)
  const valueOf: (row: Row) => Value | undefined = columns[sort] ?? ((row) => row[sort])

  function compare(a: Row, b: Row) {
    const [first, second] = [valueOf(a) ?? '', valueOf(b) ?? '']
    if (typeof first === 'boolean') return Number(second) - Number(first)
    if (typeof first === 'number' && typeof second === 'number') return first - second
    return alphabet.compare(String(first), String(second))
  }
  return rows.toSorted((a, b) => (dir === 'asc' ? compare(a, b) : compare(b, a)))
}
