import type { Queries } from '../../core/database'
import { bundleItems, bundles, posts, services } from '../../tables/catalogues'
import { newId } from '../../tables/ids'

export async function makeService(tx: Queries, accountId: string, fields: Partial<typeof services.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(services).values({ Id, AccountId: accountId, Name: 'Замена масла и масляного фильтра', ...fields })
  return Id
}

interface BundleFields extends Partial<typeof bundles.$inferInsert> {
  items?: Partial<typeof bundleItems.$inferInsert>[]
}

/** Each item is one piece of a part, unless it says otherwise. */
export async function makeBundle(tx: Queries, accountId: string, { items = [], ...fields }: BundleFields = {}) {
  const BundleId = newId()
  await tx.insert(bundles).values({ Id: BundleId, AccountId: accountId, Name: 'ТО-1', IsActive: true, ...fields })
  for (const [SortOrder, item] of items.entries()) {
    await tx.insert(bundleItems).values({ BundleId, SortOrder, PartName: item.ServiceId ? null : 'Фильтр масляный', DefaultQuantity: 1, ...item })
  }
  return BundleId
}

/** A bay. */
export async function makePost(tx: Queries, accountId: string, fields: Partial<typeof posts.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(posts).values({ Id, AccountId: accountId, Name: `Подъёмник ${Id}`, SortOrder: 1, ...fields })
  return Id
}
