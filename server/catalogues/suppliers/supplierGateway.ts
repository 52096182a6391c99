import type { Supplier, SupplierDeliveryPoint, SupplierOffer } from '../../../records/catalogues'
import { callService, contentOf } from '../../core/callService'
import { Refusal } from '../../core/Refusal'
import { settings } from '../../core/settings'
import { nextSlice } from '../../core/slices'
import type { SupplierKeys } from './supplierKeys'

/*
 * Every supplier has an interface of its own. The gateway in front of each speaks the same JSON with us: POST `search` and,
 * where there are delivery points, POST `deliveries`. The keys travel in the body alone.
 */

export async function askForOffers(supplier: Supplier, { Key1, Key2 }: SupplierKeys, Query: string) {
  const offers = await askGateway(supplier, 'search', { Key1, Key2, Query }, (offer, readText) => readOffer(supplier, offer, readText))
  return offers.filter((offer) => offer !== undefined)
}

export const askForDeliveryPoints = (supplier: Supplier, Key1: string): Promise<SupplierDeliveryPoint[]> =>
  askGateway(supplier, 'deliveries', { Key1, Key2: null }, ({ DeliveryKey, DeliveryName }, readText) => ({
    DeliveryKey: readText(DeliveryKey),
    DeliveryName: readText(DeliveryName),
  }))

type Facts = Record<string, unknown>
type ReadText = (value: unknown) => string

/** So many are read in one go: an answer may hold tens of thousands. */
const ITEMS_IN_SLICE = 1000

async function askGateway<Item>(supplier: Supplier, path: string, request: SupplierKeys & { Query?: string }, readItem: (item: Facts, readText: ReadText) => Item) {
  const { code, name, hasLogin, asksDeliveryPoint } = supplier
  const answer = await callService(name, `${settings.supplierUrls[code]}/${path}`, { body: request })
  // Where there are delivery points, the second key is the chosen one, and no secret.
  const readText = hidingKeys(asksDeliveryPoint ? [request.Key1] : [request.Key1, request.Key2])
  const list = contentOf(answer, { hasLogin, ownError: readText(Object(answer.content).Error) })
  if (!isListOfFacts(list)) throw new Refusal(424, `Ошибка чтения данных от ${name}`)
  const items: Item[] = []
  for (let at = 0; at < list.length; at += ITEMS_IN_SLICE) {
    await nextSlice(name)
    for (const item of list.slice(at, at + ITEMS_IN_SLICE)) items.push(readItem(item, readText))
  }
  return items
}

const isListOfFacts = (value: unknown): value is Facts[] => Array.isArray(value) && value.every((item) => typeof item === 'object' && item !== null)

/** Shorter keys stay: their few letters would also be hidden in article numbers. */
const SHORTEST_KEY = 4

const LONGEST_TEXT = 500

/**
 * Reads texts, cut to the length that the part lines of an order take. A careless supplier repeats the keys in what it
 * answers: they go no further.
 */
function hidingKeys(keys: (string | null)[]): ReadText {
  const secrets = keys.flatMap((key) => (key && key.length >= SHORTEST_KEY ? [key, encodeURIComponent(key)] : []))
  return (value) => {
    if (typeof value !== 'string') return ''
    const text = secrets.reduce((hidden, secret) => hidden.replaceAll(secret, '•••'), value)
    return text.replaceAll('\0', '').trim().slice(0, LONGEST_TEXT)
  }
}

/** What a supplier doesn't say is never guessed. An offer without a price is none. */
function readOffer({ code }: Supplier, offer: Facts, readText: ReadText): SupplierOffer | undefined {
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

const readNumber = (value: unknown) => (typeof value === 'number' ? value : null)
