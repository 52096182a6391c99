import { desc, eq } from 'drizzle-orm'
import type { WarehousePart } from '../../records/finance'
import type { AccountRequest } from '../core/requests'
import { warehouseParts } from '../tables/finance'

export async function listWarehouseParts({ tx, accountId }: AccountRequest) {
  const parts = await tx
    .select()
    .from(warehouseParts)
    .where(eq(warehouseParts.AccountId, accountId))
    .orderBy(desc(warehouseParts.OrderedAt), desc(warehouseParts.Id))
  return parts.map(toWarehousePart)
}

const toWarehousePart = (row: typeof warehouseParts.$inferSelect): WarehousePart => ({
  Id: row.Id,
  Article: row.Article,
  Brand: row.Brand,
  Name: row.Name,
  SupplierCode: row.SupplierCode,
  OfferKey: row.OfferKey,
  PurchasePrice: row.PurchasePrice,
  OrderedQuantity: row.OrderedQuantity,
  ReceivedQuantity: row.ReceivedQuantity,
  CurrentQuantity: row.CurrentQuantity,
  OrderedAt: row.OrderedAt,
  ReceivedAt: row.ReceivedAt,
  StatusName: nameStatus(row),
})

function nameStatus({ CurrentQuantity, ReceivedQuantity }: Pick<WarehousePart, 'CurrentQuantity' | 'ReceivedQuantity'>) {
  if (CurrentQuantity > 0) return 'На складе'
  return ReceivedQuantity > 0 ? 'Списано в заказ' : 'Заказано'
}
