import { eq, type SQL, sql } from 'drizzle-orm'
import type { Queries } from '../core/database'
import { clients, vehicles } from '../tables/clients'
import { joinForSearch, phoneForSearch } from './search'

const searchText = joinForSearch(
  clients.Name,
  clients.OrganizationShortName,
  clients.OrganizationFullName,
  clients.INN,
  phoneForSearch(clients.Phone),
  phoneForSearch(clients.AdditionalPhone),
  sql`(select string_agg(concat_ws(chr(10), replace(${vehicles.LicensePlate}, ' ', ''), ${vehicles.VIN}), chr(10) order by ${vehicles.Id})
    from ${vehicles} where ${eq(vehicles.ClientId, clients.Id)})`,
)

/** Renews what clients are found by, once they or their vehicles have changed. */
export const renewClientSearch = (tx: Queries, ofClients: SQL) => tx.update(clients).set({ Search: searchText }).where(ofClients)
