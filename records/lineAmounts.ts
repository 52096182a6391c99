import { addUp, amountOf, withMinusSign } from './money'
import { ClientPricingMode, MasterPricingMode, type OrderDeposit, type PartLineBody, type ServiceLineBody } from './orders'

/*
 * What an order's lines cost the client and bring the masters: the same for editor, list, documents and reports.
 * A quantity left empty means one piece; any other empty field counts as 0.
 */

type ClientTariff = Pick<ServiceLineBody, 'ClientPricingMode' | 'ClientPrice' | 'ClientQuantity' | 'ClientHourlyRate' | 'ClientHours'>
type MasterTariff = ClientTariff &
  Pick<ServiceLineBody, 'MasterId' | 'MasterPricingMode' | 'MasterPrice' | 'MasterQuantity' | 'MasterHourlyRate' | 'MasterHours' | 'MasterPercent'>
type PartPrice = Pick<PartLineBody, 'SalePrice' | 'Quantity'>
type PartCost = Pick<PartLineBody, 'PurchasePrice' | 'Quantity'>

interface Lines {
  Services: ClientTariff[]
  Parts: PartPrice[]
}

export const serviceLineClientAmount = (line: ClientTariff) => amountOf(...clientFactors(line))

const clientFactors = (line: ClientTariff) =>
  line.ClientPricingMode === ClientPricingMode.HourlyRate
    ? [line.ClientHourlyRate ?? 0, line.ClientHours ?? 0]
    : [line.ClientPrice ?? 0, line.ClientQuantity ?? 1]

/** What the line's master earns with it. A percentage is taken of the client's amount before its rounding. */
export function serviceLineMasterCost(line: MasterTariff): number {
  if (!line.MasterId) return 0
  switch (line.MasterPricingMode) {
    case MasterPricingMode.Price:
      return amountOf(line.MasterPrice ?? 0, line.MasterQuantity ?? 1)
    case MasterPricingMode.HourlyRate:
      return amountOf(line.MasterHourlyRate ?? 0, line.MasterHours ?? 0)
    case MasterPricingMode.Percent:
      return amountOf(...clientFactors(line), (line.MasterPercent ?? 0) / 100)
  }
}

export const partLineSaleAmount = (line: PartPrice) => amountOf(line.SalePrice, line.Quantity)
export const partLinePurchaseAmount = (line: PartCost) => amountOf(line.PurchasePrice, line.Quantity)

export const servicesTotal = (services: ClientTariff[]) => addUp(services.map(serviceLineClientAmount))
export const masterCostsTotal = (services: MasterTariff[]) => addUp(services.map(serviceLineMasterCost))
export const partsTotal = (parts: PartPrice[]) => addUp(parts.map(partLineSaleAmount))
export const orderTotal = ({ Services, Parts }: Lines) => addUp([servicesTotal(Services), partsTotal(Parts)])
export const depositsTotal = (deposits: Pick<OrderDeposit, 'Amount'>[]) => addUp(deposits.map((deposit) => deposit.Amount))
/** Below zero when the client has paid too much. */
export const leftToPay = (order: Lines, deposits: Pick<OrderDeposit, 'Amount'>[]) => addUp([orderTotal(order), -depositsTotal(deposits)])

/** A suggestion in whole kopecks, which the user sees and may overwrite: plain arithmetic will do. */
export const salePriceFromMarkup = (purchasePrice: number, markupPercent: number) =>
  Math.round(purchasePrice * (1 + markupPercent / 100) * 100) / 100

const numberFormat = new Intl.NumberFormat('ru-RU', { maximumFractionDigits: 2 })
const write = (value: number | null | undefined) => withMinusSign(numberFormat.format(value ?? 0))
const priceTerms = (price: number | null | undefined, quantity: number | null | undefined) => `${write(price)} ₽ × ${write(quantity ?? 1)}`
const hourTerms = (rate: number | null | undefined, hours: number | null | undefined) => `${write(rate)} ₽/ч × ${write(hours)} ч`

/** What the client pays for: "500 ₽ × 2". */
export const clientTerms = (line: ClientTariff): string =>
  line.ClientPricingMode === ClientPricingMode.HourlyRate
    ? hourTerms(line.ClientHourlyRate, line.ClientHours)
    : priceTerms(line.ClientPrice, line.ClientQuantity)

/** By what the master is paid: "800 ₽/ч × 1,5 ч". */
export function masterTerms(line: MasterTariff): string {
  switch (line.MasterPricingMode) {
    case MasterPricingMode.Price:
      return priceTerms(line.MasterPrice, line.MasterQuantity)
    case MasterPricingMode.HourlyRate:
      return hourTerms(line.MasterHourlyRate, line.MasterHours)
    case MasterPricingMode.Percent:
      return `${write(line.MasterPercent)} % от ${write(serviceLineClientAmount(line))} ₽`
  }
}
