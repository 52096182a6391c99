import { eq, type SQL, sql } from 'drizzle-orm'
import type { Queries } from '../core/database'
import { clients, vehicles } from '../tables/clients'
import { joinForSearch, phoneForSearch, readSearch } from './search'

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

/**
 * Sorts first whom somebody means by the first letters that he types: among thousands most have an "Иванов" in the patronymic
 * alone. Surnames come before first names and before what a company is called after "ООО".
 */
export function nearestClientsFirst(typed: string) {
  const text = readSearch(typed)
  const secondWord = sql`ltrim(substr(${clients.Search}, strpos(${clients.Search}, ' ') + 1), '«"„“')`
  return sql`case when starts_with(${clients.Search}, ${text}) then 0 when starts_with(${secondWord}, ${text}) then 1 else 2 end`
}
