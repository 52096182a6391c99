import { expect, it } from 'vitest'
import { makeOffer, makeStockPart } from '../../../testing/makePart'
import type { PartLineState } from '../orderLines'
import { addCatalogPartLine, addManualPartLine, addStockPartLine, setPartMarkup, setPartPurchasePrice, setPartSalePrice } from './partLines'

it('a part from the stock takes its pieces from there, whatever becomes of its name and price', () => {
  expect(addStockPartLine(makeStockPart({ SupplierCode: '' }))([])).toMatchObject([
    { PartId: 'part-1', SupplierCode: 'warehouse', PurchasePrice: 1000, SalePrice: 1300, Quantity: 1, isManual: true },
  ])
})

it.each([
  { offer: makeOffer(), line: { PartId: null, OfferKey: 'offer-1', PurchasePrice: 99.99, SalePrice: 129.99, isManual: false } },
  { offer: makeOffer({ Currency: 'EUR' }), line: { PurchasePrice: 0, SalePrice: 0, MarkupPercent: 30, lacksPrice: true } },
  // The order leaves out parts without a name.
  { offer: makeOffer({ Name: '' }), line: { Name: 'W 914/2' } },
])('an offer at $offer.Price $offer.Currency becomes a line with $line', ({ offer, line }) => {
  expect(addCatalogPartLine(offer)([])).toMatchObject([line])
})

it('the sale price follows the purchase price until it is typed itself', () => {
  let lines: PartLineState[] = addManualPartLine()([])
  const key = lines[0]!.key
  const prices = (step: (lines: PartLineState[]) => PartLineState[]) => {
    lines = step(lines)
    return lines.map(({ PurchasePrice, MarkupPercent, SalePrice }) => [PurchasePrice, MarkupPercent, SalePrice]).flat()
  }
  expect(prices(setPartPurchasePrice(key, 1000))).toEqual([1000, 30, 1300])
  expect(prices(setPartSalePrice(key, 1450.555))).toEqual([1000, 0, 1450.555])
  expect(prices(setPartPurchasePrice(key, 1200))).toEqual([1200, 0, 1450.555])
  expect(prices(setPartMarkup(key, 50))).toEqual([1200, 50, 1800])
  expect(prices(setPartMarkup(key, 0))).toEqual([1200, 0, 1200])
})
