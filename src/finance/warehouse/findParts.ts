import type { WarehousePart } from '../../../records/finance'
import type { Sort } from '../../ui/lists/RecordList'
import { searchRows } from '../../ui/lists/searchRows'
import { sortRows } from '../../ui/lists/sortRows'

export type PartSortKey = Exclude<keyof WarehousePart, 'Id' | 'OfferKey' | 'ReceivedAt' | 'StatusName'>

export type PartView = Sort<PartSortKey> & { search: string; status: 'all' | 'ordered' | 'instock' }

/** The parts that the view asks for. All that aren't in stock count as ordered, even those that were sold. */
export function findParts(parts: WarehousePart[], { search, status, ...sort }: PartView): WarehousePart[] {
  const filtered = parts.filter(({ CurrentQuantity }) => status === 'all' || (status === 'instock') === CurrentQuantity > 0)
  const found = searchRows(filtered, search.trim() && search, ({ Article, Name, Brand, SupplierCode }) => [Article, Name, Brand, SupplierCode])
  // A9 comes before A10.
  return sortRows(found, sort, {}, { numeric: true })
}
