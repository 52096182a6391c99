import { isConnected, type Supplier, supplierList, type SupplierOffer, supplierSearchBody, type SupplierSearchResult } from '../../../records/catalogues'
import { inTurn } from '../../core/inTurn'
import { readBody } from '../../core/readBody'
import { Refusal } from '../../core/Refusal'
import type { AccountRequest } from '../../core/requests'
import { settings } from '../../core/settings'
import { askForDeliveryPoints, askForOffers } from './supplierGateway'
import { findSupplier, findSupplierKeys, type SupplierKeys } from './supplierKeys'

export async function searchSupplier({ tx, accountId, params, body }: AccountRequest): Promise<SupplierOffer[]> {
  const { Query } = readBody(supplierSearchBody, body)
  const supplier = findSupplier(params.supplierCode)
  const keysOf = await findSupplierKeys(tx, accountId)
  return findOffers(accountId, supplier, keysOf(supplier.code), Query)
}

/** Asks every supplier to which the shop is connected, all at the same time. One that fails doesn't hold up the others. */
export async function searchAllSuppliers({ tx, accountId, body }: AccountRequest): Promise<SupplierSearchResult> {
  const { Query } = readBody(supplierSearchBody, body)
  const keysOf = await findSupplierKeys(tx, accountId)
  const connected = supplierList.filter((supplier) => hasKeys(supplier, keysOf(supplier.code)))
  if (!connected.length) throw new Refusal(400, 'Нет настроенных поставщиков. Добавьте API-ключи в разделе «Поставщики».')

  const answers = await Promise.all(
    connected.map((supplier) =>
      findOffers(accountId, supplier, keysOf(supplier.code), Query).catch((error: unknown) => {
        if (error instanceof Refusal) return { SupplierCode: supplier.code, SupplierName: supplier.name, Message: error.message }
        throw error
      }),
    ),
  )
  return {
    Results: answers.flatMap((answer) => (Array.isArray(answer) ? answer : [])),
    Errors: answers.flatMap((answer) => (Array.isArray(answer) ? [] : answer)),
  }
}

export async function listDeliveryPoints({ tx, accountId, params }: AccountRequest) {
  const supplier = findSupplier(params.supplierCode)
  if (!supplier.asksDeliveryPoint || !hasGateway(supplier)) throw notSupported(supplier)
  const keysOf = await findSupplierKeys(tx, accountId)
  const { Key1 } = keysOf(supplier.code)
  if (!Key1) throw keysMissing(supplier)
  return () => askForDeliveryPoints(supplier, Key1)
}

/** So many searches of a shop wait for one supplier at once. Long answers to hundreds would keep the other shops waiting. */
const MOST_SEARCHES = 10

async function findOffers(accountId: string, supplier: Supplier, keys: SupplierKeys, query: string | null) {
  if (!hasGateway(supplier)) throw notSupported(supplier)
  if (!hasKeys(supplier, keys)) throw keysMissing(supplier)
  if (supplier.asksDeliveryPoint && !keys.Key2) throw new Refusal(400, 'Не выбрана точка доставки АвтоЕвро. Укажите её в настройках поставщиков')
  return query ? inTurn(`searches of ${accountId} at ${supplier.code}`, () => askForOffers(supplier, keys, query), MOST_SEARCHES) : []
}

const hasGateway = ({ code }: Supplier) => Boolean(settings.supplierUrls[code])

const hasKeys = (supplier: Supplier, { Key1, Key2 }: SupplierKeys) => isConnected(supplier, { HasKey1: Key1 !== null, HasKey2: Key2 !== null })

const notSupported = ({ name }: Supplier) => new Refusal(400, `Поставщик ${name} не поддерживается`)

const keysMissing = ({ name, asksDeliveryPoint }: Supplier) =>
  new Refusal(400, asksDeliveryPoint ? 'API-ключ не настроен для АвтоЕвро' : `API-ключи не настроены для ${name}`)
