import type { SupplierDeliveryPoint, SupplierOffer } from '../../records/catalogues'
import type { Answer, Question } from './startStandIn'

interface GatewayRequest {
  Key1: string
  Key2?: string
  Query?: string
}

/**
 * The gateway of a parts supplier, as tests and `npm run dev` know it. It takes any key and has offers for every query but
 * these: "ничего", "мусор", a status such as "401" or "500", and "тишина", on which it stays silent.
 */
export function answerAsSupplier({ path, body }: Question): Answer | undefined {
  const { Key1, Key2, Query = '' } = JSON.parse(body) as GatewayRequest
  // As careless as a supplier can be: it repeats the keys wherever it may say something.
  const keys = [Key1, Key2].filter(Boolean).join(' / ')
  if (path.endsWith('/deliveries')) return { body: deliveryPoints }
  if (/^[45]\d\d$/.test(Query)) return { status: Number(Query), body: { Error: `E-${Query} (${keys})` } }
  if (Query === 'тишина') return undefined
  if (Query === 'мусор') return { body: `<html>${keys}</html>` }
  return { body: Query === 'ничего' ? [] : findOffers(Query, keys) }
}

const deliveryPoints: SupplierDeliveryPoint[] = [
  { DeliveryKey: 'zarechny-1', DeliveryName: 'Заречный, Лесная ул., 14' },
  { DeliveryKey: 'zarechny-2', DeliveryName: 'Заречный, склад на Заводской' },
]

/** An article finds itself at several makers, any other word the parts that bear it. */
function findOffers(query: string, keys: string): Partial<SupplierOffer>[] {
  const isArticle = /\d/.test(query)
  const stocks = [
    { Brand: 'MANN-FILTER', Price: 1385.5, Quantity: 26, DeliveryDays: 2, IsReturnable: true, ReturnDays: 14 },
    { Brand: 'SAKURA', Price: 1240, Quantity: 4, DeliveryDays: 1, IsOwnStock: true },
    { Brand: 'BIG FILTER', Price: 615, Quantity: 120, DeliveryDays: 3, IsAnalog: true },
    { Brand: 'HYUNDAI/KIA', Price: 2990 },
  ]
  return stocks.map((stock, at) => ({
    Article: isArticle ? query.toUpperCase() : `26300-3550${at}`,
    Name: isArticle ? 'Фильтр масляный' : query,
    Currency: 'RUB',
    OfferKey: `${at} (${keys})`,
    ...stock,
  }))
}
