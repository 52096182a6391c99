import { toSearchText } from '../../i18n/toSearchText'

/** The rows of which one of the texts holds the searched one. */
export function searchRows<Row>(rows: Row[], search: string, textsOf: (row: Row) => (string | null)[]): Row[] {
  const wanted = toSearchText(search)
  return wanted ? rows.filter((row) => textsOf(row).some((text) => text && toSearchText(text).includes(wanted))) : rows
}
