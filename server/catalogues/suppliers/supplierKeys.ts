import { eq } from 'drizzle-orm'
import { type Supplier, type SupplierCode, supplierKeysBody, type SupplierKeyStatus, supplierList } from '../../../records/catalogues'
import type { Queries } from '../../core/database'
import { decrypt, encrypt } from '../../core/encryption'
import { readBody } from '../../core/readBody'
import { Refusal } from '../../core/Refusal'
import type { AccountRequest } from '../../core/requests'
import { supplierKeys } from '../../tables/catalogues'

/** How a shop signs in at a supplier; null where it has stored nothing. */
export interface SupplierKeys {
  Key1: string | null
  Key2: string | null
}

export async function listSupplierKeys({ tx, accountId }: AccountRequest): Promise<SupplierKeyStatus[]> {
  const keysOf = await findSupplierKeys(tx, accountId)
  return supplierList.map(({ code, asksDeliveryPoint }) => {
    const { Key1, Key2 } = keysOf(code)
    return { SupplierCode: code, HasKey1: Key1 !== null, HasKey2: Key2 !== null, Key2Value: asksDeliveryPoint ? Key2 : null }
  })
}

/** No supplier is asked: a wrong key shows at the first search. */
export async function changeSupplierKeys({ tx, accountId, body }: AccountRequest) {
  const { SupplierCode: code, Key1, Key2 } = readBody(supplierKeysBody, body)
  const { keyLabels, hasLogin, asksDeliveryPoint } = findSupplier(code)
  const takesSecondKey = keyLabels.length > 1 || asksDeliveryPoint
  const changed = {
    ...(Key1 && { Key1: encrypt(Key1) }),
    // Only in a password do blanks at the ends mean anything.
    ...(Key2?.trim() && takesSecondKey && { Key2: encrypt(hasLogin ? Key2 : Key2.trim()) }),
  }
  if (!Object.keys(changed).length) return
  await tx
    .insert(supplierKeys)
    .values({ AccountId: accountId, SupplierCode: code as SupplierCode, ...changed })
    .onConflictDoUpdate({ target: [supplierKeys.AccountId, supplierKeys.SupplierCode], set: changed })
}

export function findSupplier(code = ''): Supplier {
  const supplier = supplierList.find((each) => each.code === code)
  if (!supplier) throw new Refusal(400, `Неизвестный поставщик: ${code}`)
  return supplier
}

export async function findSupplierKeys(tx: Queries, accountId: string) {
  const rows = await tx.select().from(supplierKeys).where(eq(supplierKeys.AccountId, accountId))
  return (code: SupplierCode): SupplierKeys => {
    const { Key1 = null, Key2 = null } = rows.find((row) => row.SupplierCode === code) ?? {}
    return { Key1: readKey(Key1), Key2: readKey(Key2) }
  }
}

/** One that was encrypted with a lost DATA_KEY counts as missing, so that the shop types it again. */
function readKey(stored: string | null) {
  try {
    return stored && decrypt(stored)
  } catch {
    return null
  }
}
