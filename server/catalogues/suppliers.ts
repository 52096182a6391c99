import { type SupplierCode, supplierNames } from '../../records/catalogues'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'

/** Asks every supplier to which the shop is connected. */
export function searchAllSuppliers(): never {
  throw new Refusal(400, 'Нет настроенных поставщиков. Добавьте API-ключи в разделе «Поставщики».')
}

export function searchSupplier({ params }: AccountRequest): never {
  const code = params.supplierCode ?? ''
  if (!isSupplier(code)) throw new Refusal(400, `Неизвестный поставщик: ${code}`)
  throw new Refusal(400, `Поставщик ${supplierNames[code]} не поддерживается`)
}

const isSupplier = (code: string): code is SupplierCode => Object.hasOwn(supplierNames, code)
