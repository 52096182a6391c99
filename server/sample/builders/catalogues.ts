/*
 * Inserts the things a shop offers, and the requests that come in for them, as single rows under a
 * given account. A builder makes the id itself, lays the caller's fields over its defaults and
 * returns the id for later rows to refer to. An Id among the fields would reach the row but not
 * the return value.
 */
import type { Queries } from '../../core/database'
import { bookingRequests, bundleItems, bundles, posts, services } from '../../tables/catalogues'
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
  // The place in the list becomes SortOrder, counted from 0.
  for (const [SortOrder, item] of items.entries()) {
    // An item with a ServiceId gets no part name; any other falls back to the oil filter. The
    // item's own fields come last and win.
    await tx.insert(bundleItems).values({ BundleId, SortOrder, PartName: item.ServiceId ? null : 'Фильтр масляный', DefaultQuantity: 1, ...item })
  }
  return BundleId
}

export async function makePost(tx: Queries, accountId: string, fields: Partial<typeof posts.$inferInsert> = {}) {
  const Id = newId()
  // The id in the name keeps two posts of one account apart, while SortOrder stays 1 for both
  // unless named.
  await tx.insert(posts).values({ Id, AccountId: accountId, Name: `Подъёмник ${Id}`, SortOrder: 1, ...fields })
  return Id
}

/** What a visitor of the shop's website has sent. */
export async function makeBookingRequest(tx: Queries, accountId: string, fields: Partial<typeof bookingRequests.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(bookingRequests).values({
    Id,
    AccountId: accountId,
    DesiredAt: '2026-05-04T07:00:00.000Z',
    ClientName: 'Глеб',
    ClientPhone: '+7 (900) 555-01-02',
    ServiceName: 'Замена масла',
    ...fields,
  })
  return Id
}
