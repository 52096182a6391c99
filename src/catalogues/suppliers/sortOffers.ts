import type { SupplierOffer } from '../../../records/catalogues'
import { currentLocale } from '../../i18n/languages'
import type { SortDirection } from '../../ui/lists/SortableHeaderCell'

export interface OfferOrder {
  key: 'Name' | 'Quantity' | 'Price' | 'DeliveryDays'
  dir: SortDirection
}

/** An unknown delivery time counts as the longest. */
const UNKNOWN_DAYS = 9999

const comparisons: Record<OfferOrder['key'], (a: SupplierOffer, b: SupplierOffer) => number> = {
  Name: (a, b) => a.Name.localeCompare(b.Name, currentLocale()),
  Quantity: (a, b) => (a.Quantity ?? 0) - (b.Quantity ?? 0),
  Price: (a, b) => a.Price - b.Price,
  DeliveryDays: (a, b) => (a.DeliveryDays ?? UNKNOWN_DAYS) - (b.DeliveryDays ?? UNKNOWN_DAYS),
}

/** Equal offers stay as they came. */
export function sortOffers(offers: SupplierOffer[], { key, dir }: OfferOrder): SupplierOffer[] {
  const compare = comparisons[key]
  return offers.toSorted((a, b) => (dir === 'asc' ? compare(a, b) : compare(b, a)))
}
