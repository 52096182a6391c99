import Type, { type Static } from 'typebox'
import { flag, id, moment, money, name, oneOf, optional, password, quantity, type Read, required, text, wholeNumber } from './fields'

export const serviceBody = Type.Object({ Name: required(name, 'Укажите услугу') })
export type ServiceBody = Static<typeof serviceBody>

/** Work that the shop offers. */
export interface CatalogService extends ServiceBody {
  Id: string
  CreatedAt: string
}

/** A service when it has a ServiceId, otherwise a part. */
export const bundleItemBody = Type.Object({
  Id: optional(id),
  ServiceId: optional(id),
  PartName: optional(name),
  PartArticle: optional(name),
  DefaultQuantity: quantity,
  DefaultPrice: optional(money),
  SortOrder: wholeNumber,
})
export const bundleBody = Type.Object({
  Name: required(name, 'Название комплекса обязательно'),
  Description: optional(text),
  IsActive: flag,
  Items: Type.Array(bundleItemBody, { maxItems: 1000 }),
})
export type ServiceBundleBody = Static<typeof bundleBody>

export interface ServiceBundleItem extends Read<typeof bundleItemBody> {
  Id: string
  /** The service's present name. */
  ServiceName: string | null
}
/** Services and parts that are usually sold together. */
export interface ServiceBundle extends Omit<Read<typeof bundleBody>, 'Items'> {
  Id: string
  Items: ServiceBundleItem[]
}

export const bundleChoice = Type.Object({ BundleId: id })

const diagnosticNodeBody = Type.Object({ Id: optional(id), Name: name, SortOrder: wholeNumber })
/** The whole directory. */
export const diagnosticNodesBody = Type.Object({ Nodes: Type.Array(diagnosticNodeBody, { maxItems: 1000 }) })

/** A part of the vehicle that a diagnostic sheet goes through. */
export interface DiagnosticNode extends Read<typeof diagnosticNodeBody> {
  Id: string
}

export const servicePostBody = Type.Object({ Name: required(name, 'Название поста обязательно'), SortOrder: wholeNumber, IsActive: flag })
export type ServicePostBody = Static<typeof servicePostBody>
/** A place in the shop where vehicles are worked on, such as a lift or a pit. */
export interface ServicePost extends ServicePostBody {
  Id: string
}

export const BookingRequestStatus = { New: 0, Confirmed: 1, ConvertedToOrder: 2, Rejected: 3 } as const
export type BookingRequestStatus = (typeof BookingRequestStatus)[keyof typeof BookingRequestStatus]
export const bookingRequestStatusLabels: Record<BookingRequestStatus, string> = {
  0: 'Новая',
  1: 'Подтверждена',
  2: 'Создан заказ-наряд',
  3: 'Отклонена',
}

/** As a visitor of the shop's website has typed it. His phone is stored just so. */
export const publicBookingBody = Type.Object({
  ServiceName: required(name, 'Укажите услугу'),
  // A year typed as "27" arrives as 0027.
  DesiredAt: required(Type.String({ ...moment, pattern: '^[2-9]' }), 'Укажите желаемую дату'),
  ClientName: required(name, 'Укажите ваше имя'),
  ClientPhone: required(Type.String({ ...name, pattern: '^(\\D*\\d){10,15}\\D*$' }), 'Укажите корректный телефон'),
  VehicleInfo: optional(name),
})
export type PublicBookingRequest = Static<typeof publicBookingBody>

export const bookingRequestBody = Type.Object({ Status: oneOf(BookingRequestStatus), Notes: optional(text) })

/** Sent by a visitor of the shop's website. */
export interface BookingRequest extends Read<typeof publicBookingBody>, Read<typeof bookingRequestBody> {
  Id: string
  CreatedAt: string
  ConvertedToOrderId: string | null
  ConvertedToOrderNumber: string | null
}

export interface Supplier {
  code: SupplierCode
  name: string
  site: string
  /** What the supplier calls the one or two keys that a shop signs in with. */
  keyLabels: string[]
  /** The keys are a login and its password. */
  hasLogin?: boolean
  /** Prices and times depend on where the parts go: the delivery point is kept in place of a second key. */
  asksDeliveryPoint?: boolean
}
export type SupplierCode = 'rossko' | 'profitliga' | 'autoeuro' | 'autosputnik' | 'armtek'

/** In display order. */
export const supplierList: Supplier[] = [
  { code: 'rossko', name: 'Росско', site: 'rossko.ru', keyLabels: ['API-ключ 1', 'API-ключ 2'] },
  { code: 'profitliga', name: 'Профит Лига', site: 'profitliga.ru', keyLabels: ['API-ключ'] },
  { code: 'autoeuro', name: 'АвтоЕвро', site: 'autoeuro.ru', keyLabels: ['API-ключ'], asksDeliveryPoint: true },
  { code: 'autosputnik', name: 'Автоспутник', site: 'autosputnik.ru', keyLabels: ['Логин', 'Пароль'], hasLogin: true },
  { code: 'armtek', name: 'Армтек', site: 'armtek.ru', keyLabels: ['Логин', 'Пароль'], hasLogin: true },
]

/** What the shop has stored for a supplier. The keys themselves never leave the server. */
export interface SupplierKeyStatus {
  SupplierCode: SupplierCode
  HasKey1: boolean
  HasKey2: boolean
  /** The delivery point; null where none is asked for. */
  Key2Value: string | null
}

export const isConnected = ({ keyLabels }: Supplier, { HasKey1, HasKey2 }: Pick<SupplierKeyStatus, 'HasKey1' | 'HasKey2'>) =>
  HasKey1 && (HasKey2 || keyLabels.length === 1)

/** A key that is left out stays as it is. The second may be a password. */
export const supplierKeysBody = Type.Object({ SupplierCode: name, Key1: optional(name), Key2: optional(password) })
export type SupplierKeysUpdate = Static<typeof supplierKeysBody>

export interface SupplierDeliveryPoint {
  DeliveryKey: string
  DeliveryName: string
}

export const supplierSearchBody = Type.Object({ Query: optional(text) })

export interface SupplierOffer {
  SupplierCode: string
  Article: string
  Brand: string
  Name: string
  /** Available at the supplier. */
  Quantity: number | null
  Unit: string | null
  /** Per unit, in the supplier's currency. */
  Price: number
  Currency: string
  DeliveryDays: number | null
  OfferKey: string
  IsAnalog: boolean
  IsReturnable: boolean
  IsOwnStock: boolean
  ReturnDays: number | null
}

export interface SupplierSearchResult {
  Results: SupplierOffer[]
  /** The suppliers that failed. */
  Errors: { SupplierCode: string; SupplierName: string; Message: string }[]
}
