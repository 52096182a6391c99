import type { WarehousePart } from '../../../records/finance'
import { currentLocale } from '../../i18n/languages'
import { toSearchText } from '../../i18n/toSearchText'
import type { Sort } from '../../ui/lists/RecordList'

export type PartSortKey = Exclude<keyof WarehousePart, 'Id' | 'OfferKey' | 'ReceivedAt' | 'StatusName'>

export type PartView = Sort<PartSortKey> & { search: string; status: 'all' | 'ordered' | 'instock' }

/** The parts that the view asks for. Whatever isn't there counts as ordered, sold parts too. */
export function findParts(parts: WarehousePart[], { search, status, sort, dir }: PartView): WarehousePart[] {
  const text = search.trim() && toSearchText(search)
  const isFound = (part: WarehousePart) =>
    (status === 'all' || (status === 'instock') === part.CurrentQuantity > 0) &&
    (!text || [part.Article, part.Name, part.Brand, part.SupplierCode].some((each) => toSearchText(each).includes(text)))

  // A9 comes before A10.
  const { compare } = new Intl.Collator(currentLocale(), { numeric: true })
  const direction = dir === 'asc' ? 1 : -1
  return parts.filter(isFound).toSorted(({ [sort]: a }, { [sort]: b }) => {
    const isBefore = typeof a === 'number' && typeof b === 'number' ? a - b : compare(String(a), String(b))
    return direction * isBefore
  })
}
