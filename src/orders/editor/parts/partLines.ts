import type { SupplierOffer } from '../../../../records/catalogues'
import type { WarehousePart } from '../../../../records/finance'
import { salePriceFromMarkup } from '../../../../records/lineAmounts'
import { newLineKey, type PartLineState } from '../orderLines'

export const markupPresets = [5, 10, 15, 20, 25, 30, 35, 40, 45, 50, 60, 70, 80, 90, 100]
export const defaultMarkupPercent = 30

/** Leads from an order's present part lines to the next. */
type Step = (lines: PartLineState[]) => PartLineState[]

export function addCatalogPartLine({ Article, Brand, Name, SupplierCode, OfferKey, Price, Currency }: SupplierOffer): Step {
  // Nobody knows the rate of another currency.
  const lacksPrice = Boolean(Currency) && Currency !== 'RUB'
  return addPartLine({
    Article,
    Brand,
    // A line without a name wouldn't be stored.
    Name: Name || Article,
    SupplierCode,
    OfferKey,
    PurchasePrice: lacksPrice ? 0 : Price,
    isManual: false,
    lacksPrice,
  })
}

export const addStockPartLine = ({ Id, Article, Brand, Name, SupplierCode, OfferKey, PurchasePrice }: WarehousePart): Step =>
  addPartLine({ PartId: Id, Article, Brand, Name, SupplierCode: SupplierCode || 'warehouse', OfferKey, PurchasePrice })

export const addManualPartLine = () => addPartLine({})

function addPartLine(known: Partial<PartLineState>): Step {
  const line: PartLineState = {
    key: newLineKey(),
    Id: null,
    PartId: null,
    Article: '',
    Brand: '',
    Name: '',
    SupplierCode: 'manual',
    OfferKey: null,
    PurchasePrice: 0,
    SalePrice: salePriceFromMarkup(known.PurchasePrice ?? 0, defaultMarkupPercent),
    Quantity: 1,
    MarkupPercent: defaultMarkupPercent,
    isManual: true,
    ...known,
  }
  return (lines) => [...lines, line]
}

export const updatePartLine = (key: string, changes: Partial<Pick<PartLineState, 'Article' | 'Brand' | 'Name' | 'Quantity'>>) =>
  changePartLine(key, () => changes)

/** The sale price follows only while a markup is chosen. */
export const setPartPurchasePrice = (key: string, price: number) =>
  changePartLine(key, ({ MarkupPercent, SalePrice }) => ({
    PurchasePrice: price,
    lacksPrice: false,
    SalePrice: MarkupPercent > 0 ? salePriceFromMarkup(price, MarkupPercent) : SalePrice,
  }))

export const setPartSalePrice = (key: string, price: number) => changePartLine(key, () => ({ SalePrice: price, lacksPrice: false, MarkupPercent: 0 }))

export const setPartMarkup = (key: string, markup: number) =>
  changePartLine(key, ({ PurchasePrice }) => ({ MarkupPercent: markup, SalePrice: salePriceFromMarkup(PurchasePrice, markup) }))

const changePartLine =
  (key: string, change: (line: PartLineState) => Partial<PartLineState>): Step =>
  (lines) =>
    lines.map((line) => (line.key === key ? { ...line, ...change(line) } : line))

export const removePartLine =
  (key: string): Step =>
  (lines) =>
    lines.filter((line) => line.key !== key)
