import type { SupplierOffer } from '../../../records/catalogues'
import type { Sort } from '../../ui/lists/RecordList'
import { sortRows } from '../../ui/lists/sortRows'

export type OfferOrder = Sort<'Name' | 'Quantity' | 'Price' | 'DeliveryDays'>

/** An unknown delivery time counts as the longest. */
export const sortOffers = (offers: SupplierOffer[], order: OfferOrder) =>
  sortRows(offers, order, { Quantity: ({ Quantity }) => Quantity ?? 0, DeliveryDays: ({ DeliveryDays }) => DeliveryDays ?? 9999 })
