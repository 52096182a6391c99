/*
 * Keeps a shop's bundles, which are named lists of works and parts. Adding and changing share one
 * path: the body is checked, the row of the bundle is written, its items are replaced as a whole,
 * and the result is read back in the form that the list has too. Changing and deleting first look
 * up the bundle within the account, and its lock makes them wait for each other. All steps run on
 * the request's own tx.
 */
import { desc, eq, type SQL } from 'drizzle-orm'
import { bundleBody, type ServiceBundle } from '../../records/catalogues'
import type { Read } from '../../records/fields'
import { roundMoney } from '../../records/money'
import type { Queries } from '../core/database'
import { insertRows } from '../core/insertRows'
import { isOneOf, readList } from '../core/lists'
import { findOwn } from '../core/ownRecords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { bundleItems, bundles, services } from '../tables/catalogues'
import { keepIds, newId } from '../tables/ids'
import { findServices } from './services'

export const listBundles = ({ tx, accountId }: AccountRequest) => findBundles(tx, eq(bundles.AccountId, accountId))

export async function addBundle({ tx, accountId, body }: AccountRequest) {
  const { Items, ...fields } = readBundle(body)
  const Id = newId()
  // The row comes first, as the items stored next refer to its id.
  await tx.insert(bundles).values({ ...fields, Id, AccountId: accountId })
  return saveItems(tx, accountId, Id, Items)
}

export async function changeBundle({ tx, accountId, params, body }: AccountRequest) {
  // The lock has to come before the items are touched. Without it two saves could each delete the
  // old list and then both insert their own, leaving the two mixed.
  const { Id } = await findBundle(tx, accountId, params.bundleId)
  const { Items, ...fields } = readBundle(body)
  await tx.update(bundles).set(fields).where(eq(bundles.Id, Id))
  return saveItems(tx, accountId, Id, Items)
}

export async function deleteBundle({ tx, accountId, params }: AccountRequest) {
  const { Id } = await findBundle(tx, accountId, params.bundleId)
  await tx.delete(bundles).where(eq(bundles.Id, Id))
}

type Bundle = Read<typeof bundleBody>

function readBundle(body: unknown): Bundle {
  const bundle = readBody(bundleBody, body)
  // An item is either work, with a ServiceId, or a part, with a PartName; both or neither is
  // refused. An empty list passes.
  for (const { ServiceId, PartName } of bundle.Items) {
    if (ServiceId && PartName) throw new Refusal(400, 'Позиция комплекса не может быть одновременно услугой и запчастью')
    if (!ServiceId && !PartName) throw new Refusal(400, 'Название запчасти обязательно')
  }
  return bundle
}

/** Replaces the bundle's whole list. */
async function saveItems(tx: Queries, accountId: string, bundleId: string, items: Bundle['Items']) {
  // Unknown or foreign services are refused here, before anything is deleted. Parts have no
  // ServiceId and drop out through the empty array.
  await findServices(tx, accountId, items.flatMap(({ ServiceId }) => ServiceId ?? []))
  // The deleted ids are what keepIds may give back, so an item can keep its id only if it was in
  // this very bundle.
  const replaced = await tx.delete(bundleItems).where(eq(bundleItems.BundleId, bundleId)).returning({ Id: bundleItems.Id })
  await insertRows(
    tx,
    bundleItems,
    keepIds(items, replaced).map((item) => {
      // Rounded before it is compared: 0.004 is above zero but becomes 0, and only the rounded
      // value shows that it must be replaced by 1.
      const quantity = roundMoney(item.DefaultQuantity)
      return {
        ...item,
        BundleId: bundleId,
        PartArticle: item.ServiceId ? null : item.PartArticle,
        DefaultQuantity: quantity > 0 ? quantity : 1,
        DefaultPrice: item.DefaultPrice === null ? null : Math.max(0, item.DefaultPrice),
      }
    }),
  )
  // Read again, not put together from the input, because the names of the services come from their
  // own table. The caller has just written the row, so it is found.
  const [bundle] = await findBundles(tx, eq(bundles.Id, bundleId))
  return bundle!
}

/** Newest first. */
export async function findBundles(tx: Queries, where: SQL): Promise<ServiceBundle[]> {
  const fields = { Id: bundles.Id, Name: bundles.Name, Description: bundles.Description, IsActive: bundles.IsActive }
  // The id settles the order of bundles created at the same moment, which would otherwise be free
  // to change between reads.
  const found = await readList(tx.select(fields).from(bundles).where(where).orderBy(desc(bundles.CreatedAt), desc(bundles.Id)))
  // One query fetches the items of all bundles found. The left join keeps the parts, which have no
  // service and get null as ServiceName.
  const items = tx
    .select({ BundleId: bundleItems.BundleId, item: itemFields })
    .from(bundleItems)
    .leftJoin(services, eq(services.Id, bundleItems.ServiceId))
    .where(isOneOf(bundleItems.BundleId, found.map((bundle) => bundle.Id)))
    .orderBy(bundleItems.SortOrder, bundleItems.Id)
  // Starting from an empty list for each bundle gives those without items an empty array. It also
  // ensures that the push below finds its list, since the query asks for these ids alone.
  const itemsOf = new Map(found.map(({ Id }) => [Id, [] as ServiceBundle['Items']]))
  for (const { BundleId, item } of await readList(items)) itemsOf.get(BundleId)!.push(item)
  return found.map((bundle) => ({ ...bundle, Items: itemsOf.get(bundle.Id)! }))
}

const itemFields = {
  Id: bundleItems.Id,
  ServiceId: bundleItems.ServiceId,
  ServiceName: services.Name,
  PartName: bundleItems.PartName,
  PartArticle: bundleItems.PartArticle,
  DefaultQuantity: bundleItems.DefaultQuantity,
  DefaultPrice: bundleItems.DefaultPrice,
  SortOrder: bundleItems.SortOrder,
}

/** The bundle that a path names, locked until the change is stored. */
const findBundle = (tx: Queries, accountId: string, bundleId: string | undefined) =>
  findOwn(tx, bundles, accountId, bundleId, {
    unknown: `Комплекс ${bundleId} не найден`,
    foreign: 'Нет доступа к этому комплексу',
    lock: 'update',
  })
