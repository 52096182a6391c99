import type { SupplierOffer } from '../../records/catalogues'
import type { WarehousePart } from '../../records/finance'

const known = { SupplierCode: 'rossko', Article: 'W 914/2', Brand: 'MANN', Name: 'Фильтр масляный' }

/** For tests: a supplier's offer. */
export const makeOffer = (offer: Partial<SupplierOffer> = {}): SupplierOffer => ({
  ...known,
  Quantity: 4,
  Unit: null,
  Price: 99.99,
  Currency: 'RUB',
  DeliveryDays: 1,
  OfferKey: 'offer-1',
  IsAnalog: false,
  IsReturnable: false,
  IsOwnStock: false,
  ReturnDays: null,
  ...offer,
})

/** For tests: a part of which three pieces lie in the stock. */
export const makeStockPart = (part: Partial<WarehousePart> = {}): WarehousePart => ({
  ...known,
  Id: 'part-1',
  OfferKey: null,
  PurchasePrice: 1000,
  OrderedQuantity: 5,
  ReceivedQuantity: 5,
  CurrentQuantity: 3,
  OrderedAt: '2026-03-14T09:00:00.000Z',
  ReceivedAt: '2026-03-14T09:00:00.000Z',
  StatusName: 'На складе',
  ...part,
})
