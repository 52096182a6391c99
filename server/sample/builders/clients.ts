/*
 * Builds a client, then the vehicles that hang on him, then the recommendations that hang on a
 * vehicle, so they have to be called in that order. Clients and vehicles are also entered in the
 * search, which takes a separate call after the row is written.
 */
import { eq } from 'drizzle-orm'
import { ClientType } from '../../../records/clients'
import { findOrAddModel } from '../../clients/vehicleCatalogue'
import type { Queries } from '../../core/database'
import { renewClientSearch } from '../../search/clientSearch'
import { renewVehicleSearch } from '../../search/vehicleSearch'
import { clients, recommendations, vehicles } from '../../tables/clients'
import { newId } from '../../tables/ids'

export async function makeClient(tx: Queries, accountId: string, fields: Partial<typeof clients.$inferInsert> = {}) {
  const clientId = newId()
  await tx
    .insert(clients)
    .values({ Id: clientId, AccountId: accountId, ClientType: ClientType.Individual, LastName: 'Ежова', FirstName: 'Марина', ...fields })
  await renewClientSearch(tx, eq(clients.Id, clientId))
  return clientId
}

type VehicleFields = Partial<typeof vehicles.$inferInsert> & { MakeName?: string; ModelName?: string }

export async function makeVehicle(tx: Queries, clientId: string, { MakeName = 'LADA', ModelName = 'Vesta', ...fields }: VehicleFields = {}) {
  const vehicleId = newId()
  // The account comes from the client's row, so both agree. The client must already exist within
  // this transaction, or reading his AccountId throws.
  const [client] = await tx.select({ AccountId: clients.AccountId }).from(clients).where(eq(clients.Id, clientId))
  // With both ids null, the make and model go by name alone.
  const model = await findOrAddModel(tx, client!.AccountId, { MakeId: null, MakeName, ModelId: null, ModelName })
  await tx.insert(vehicles).values({ Id: vehicleId, AccountId: client!.AccountId, ClientId: clientId, ...model, ...fields })
  await renewVehicleSearch(tx, eq(vehicles.Id, vehicleId))
  // The client's search entry is renewed a second time, now that he has a vehicle.
  await renewClientSearch(tx, eq(clients.Id, clientId))
  return vehicleId
}

export async function makeRecommendation(tx: Queries, vehicleId: string, fields: Partial<typeof recommendations.$inferInsert> = {}) {
  const recommendationId = newId()
  await tx.insert(recommendations).values({ Id: recommendationId, VehicleId: vehicleId, Text: 'Заменить ремень ГРМ', ...fields })
  return recommendationId
}
