import { and, eq, type SQL, sql } from 'drizzle-orm'
import type { Queries } from '../core/database'
import { isOneOf } from '../core/lists'
import { lockAccount } from '../core/lockAccount'
import { clients, vehicles } from '../tables/clients'
import { orders, partLines, serviceLines } from '../tables/orders'
import { joinForSearch, phoneForSearch, withoutGaps } from './search'

type SearchedOrder = Record<'Id' | 'OrderNumber' | 'ClientId' | 'VehicleId', unknown>

/**
 * What an order is searched and sorted by, to be stored with every change of it once its lines are. The work comes first
 * in the text: the commonest words are found there at once, without reading on.
 */
export const searchFields = ({ Id, OrderNumber, ClientId, VehicleId }: SearchedOrder) => ({
  ClientName: sql<string | null>`(select ${clients.Name} from ${clients} where ${clients.Id} = ${ClientId})`,
  Search: joinForSearch(
    sql`(select string_agg(${serviceLines.ServiceName}, chr(10) order by ${serviceLines.Id}) from ${serviceLines} where ${serviceLines.OrderId} = ${Id})`,
    sql`(select string_agg(concat_ws(chr(10), ${partLines.Name}, ${partLines.Article}), chr(10) order by ${partLines.Id})
      from ${partLines} where ${partLines.OrderId} = ${Id})`,
    sql`${OrderNumber}::text`,
    sql`(select concat_ws(chr(10), ${clients.Name}, ${phoneForSearch(clients.Phone)}, ${phoneForSearch(clients.AdditionalPhone)})
      from ${clients} where ${clients.Id} = ${ClientId})`,
    sql`(select concat_ws(chr(10), ${vehicles.Name}, ${withoutGaps(vehicles.LicensePlate)}, ${vehicles.VIN}) from ${vehicles} where ${vehicles.Id} = ${VehicleId})`,
  ),
})

/** Renews it for those of an account's orders that a condition picks, after a client or a vehicle has changed. */
export async function renewSearch(tx: Queries, accountId: string, ofOrders: SQL) {
  // Waits for whoever is just making an order: that order couldn't be seen yet.
  await lockAccount(tx, accountId)
  // Locked by a statement of their own: the next one then sees what a save that was under way has stored.
  const found = await tx.select({ Id: orders.Id }).from(orders).where(and(eq(orders.AccountId, accountId), ofOrders)).orderBy(orders.Id).for('no key update')
  if (found.length) await tx.update(orders).set(searchFields(orders)).where(isOneOf(orders.Id, found.map(({ Id }) => Id)))
}
