import { and, eq, or, type SQL, sql } from 'drizzle-orm'
import type { Queries } from '../core/database'
import { holdsText } from '../core/lists'
import { lockAccount } from '../operator/accounts'
import { orders } from '../tables/orders'

type SearchedOrder = Record<'Id' | 'OrderNumber' | 'ClientId' | 'VehicleId', unknown>

/**
 * What an order is searched and sorted by, to be stored with every change of it once its lines are. The work comes first
 * in the text: the commonest words are found there at once, without reading on.
 */
export const searchFields = ({ Id, OrderNumber, ClientId, VehicleId }: SearchedOrder) => ({
  ClientName: sql<string | null>`(select "Name" from "AutoServiceClient" where "Id" = ${ClientId})`,
  Search: sql<string>`translate(lower(concat_ws(chr(10),
    (select string_agg("ServiceName", chr(10) order by "Id") from "WorkOrderServiceLine" where "OrderId" = ${Id}),
    (select string_agg(concat_ws(chr(10), "Name", "Article"), chr(10) order by "Id") from "WorkOrderPartLine" where "OrderId" = ${Id}),
    ${OrderNumber}::text,
    (select "Name" from "AutoServiceClient" where "Id" = ${ClientId}),
    (select concat_ws(chr(10), make."Name" || ' ' || model."Name", replace("LicensePlate", ' ', ''), "VIN")
      from "Vehicle" car join "VehicleMake" make on make."Id" = car."MakeId" join "VehicleModel" model on model."Id" = "ModelId"
      where car."Id" = ${VehicleId})
  ) collate "und-x-icu"), 'ё', 'е') collate "C"`,
})

/** Whether an order holds what somebody has typed. Plates are written with blanks and without. */
export const matchesSearch = (typed: string) =>
  /\s/.test(typed) ? or(holdsText(orders.Search, typed), holdsText(orders.Search, typed.replace(/\s/g, ''))) : holdsText(orders.Search, typed)

/** Renews it for those of an account's orders that a condition picks, after a client or a vehicle has changed. */
export async function renewSearch(tx: Queries, accountId: string, ofOrders: SQL) {
  // Whoever is just making an order holds the account: it couldn't be seen yet.
  await lockAccount(tx, accountId)
  // In a statement of its own: behind the lock the next one sees what a save that was under way has stored.
  const found = await tx.select({ Id: orders.Id }).from(orders).where(and(eq(orders.AccountId, accountId), ofOrders)).orderBy(orders.Id).for('no key update')
  const ids = sql.param(found.map(({ Id }) => Id))
  if (found.length) await tx.update(orders).set(searchFields(orders)).where(sql`${orders.Id} = any(${ids}::uuid[])`)
}
