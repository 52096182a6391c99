import type { Supplier, SupplierDeliveryPoint, SupplierOffer } from '../../../records/catalogues'
import { callService, contentOf } from '../../core/callService'
import { Refusal } from '../../core/Refusal'
import { settings } from '../../core/settings'
import type { SupplierKeys } from './supplierKeys'

/*
 * Every supplier has an interface of its own. The gateway in front of each speaks the same JSON with us: POST `search` and,
 * where there are delivery points, POST `deliveries`. The keys travel in the body alone.
 */

export async function askForOffers(supplier: Supplier, { Key1, Key2 }: SupplierKeys, Query: string) {
  const offers = await askGateway(supplier, 'search', { Key1, Key2, Query })
  return offers.flatMap((offer) => readOffer(supplier, offer) ?? [])
}

export async function askForDeliveryPoints(supplier: Supplier, Key1: string): Promise<SupplierDeliveryPoint[]> {
  const points = await askGateway(supplier, 'deliveries', { Key1, Key2: null })
  return points.map(({ DeliveryKey, DeliveryName }) => ({ DeliveryKey: readText(DeliveryKey), DeliveryName: readText(DeliveryName) }))
}

type Facts = Record<string, unknown>

async function askGateway(supplier: Supplier, path: string, request: SupplierKeys & { Query?: string }): Promise<Facts[]> {
  const { code, name, hasLogin, asksDeliveryPoint } = supplier
  const answer = await callService(name, `${settings.supplierUrls[code]}/${path}`, { body: request })
  // Where there are delivery points, the second key is the chosen one, and no secret.
  const content = hideKeys(answer.content, asksDeliveryPoint ? [request.Key1] : [request.Key1, request.Key2])
  const list = contentOf({ ...answer, content }, { hasLogin, ownError: readText(Object(content).Error) })
  if (!isListOfFacts(list)) throw new Refusal(424, `Ошибка чтения данных от ${name}`)
  return list
}

const isListOfFacts = (value: unknown): value is Facts[] => Array.isArray(value) && value.every((item) => typeof item === 'object' && item !== null)

/** Shorter keys stay: their few letters would also be hidden in article numbers. */
const SHORTEST_KEY = 4

/** A careless supplier repeats the keys in what it answers. They go no further. */
function hideKeys(content: unknown, keys: (string | null)[]): unknown {
  if (content === undefined) return undefined
  const secrets = keys.flatMap((key) => (key && key.length >= SHORTEST_KEY ? [key, encodeURIComponent(key)] : []))
  return JSON.parse(JSON.stringify(content), (_, value: unknown) =>
    typeof value === 'string' ? secrets.reduce((text, secret) => text.replaceAll(secret, '•••'), value) : value,
  )
}

/** What a supplier doesn't say is never guessed. An offer without a price is none. */
function readOffer({ code }: Supplier, offer: Facts): SupplierOffer | undefined {
  const Price = readNumber(offer.Price)
  if (Price === null) return undefined
  const Article = readText(offer.Article)
  const Brand = readText(offer.Brand)
  return {
    SupplierCode: code,
    Article,
    Brand,
    // An order takes no part without a name.
    Name: readText(offer.Name) || `${Brand} ${Article}`.trim(),
    Quantity: readNumber(offer.Quantity),
    Unit: readText(offer.Unit) || null,
    Price,
    Currency: readText(offer.Currency),
    DeliveryDays: readNumber(offer.DeliveryDays),
    OfferKey: readText(offer.OfferKey),
    IsAnalog: offer.IsAnalog === true,
    IsReturnable: offer.IsReturnable === true,
    IsOwnStock: offer.IsOwnStock === true,
    ReturnDays: readNumber(offer.ReturnDays),
  }
}

const LONGEST_TEXT = 500

/** Cut to the length that the part lines of an order take. */
const readText = (value: unknown) => (typeof value === 'string' ? value.replaceAll('\0', '').trim().slice(0, LONGEST_TEXT) : '')
const readNumber = (value: unknown) => (typeof value === 'number' ? value : null)
