/*
 * Lists, adds, changes and deletes the vehicles of a shop's clients. A write locks the client
 * first and then the vehicle, if there is one already; adding and changing next turn the form's
 * make and model into ids. After the write the search texts that depend on the vehicle are
 * renewed. Answers are read through selectVehicles, which joins in the names of make and model, as
 * vehicles refer to them by id.
 */
import { and, desc, eq } from 'drizzle-orm'
import { type Vehicle, vehicleBody } from '../../records/clients'
import type { Queries } from '../core/database'
import { findPage, holdsText, inOrderOf, isOneOf, readList, readPage } from '../core/lists'
import { findOwn } from '../core/ownRecords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import { type AccountRequest, List } from '../core/requests'
import { renewClientSearch } from '../search/clientSearch'
import { renewSearch } from '../search/orderSearch'
import { nearestVehiclesFirst, readVehicleSearch, renewVehicleSearch } from '../search/vehicleSearch'
import { clients, vehicleMakes, vehicleModels, vehicles } from '../tables/clients'
import { orders } from '../tables/orders'
import { findClient } from './findClient'
import { findOrAddModel } from './vehicleCatalogue'

export async function listClientVehicles({ tx, accountId, params }: AccountRequest) {
  const client = await findClient(tx, accountId, params.clientId)
  // The newest come first, and Id settles the order of vehicles created at the same moment.
  return readList(selectVehicles(tx).where(eq(vehicles.ClientId, client.Id)).orderBy(desc(vehicles.CreatedAt), desc(vehicles.Id)))
}

/** For a choice among all vehicles of the shop, narrowed as one types: neither blanks, hyphens nor capitals count. */
export async function listVehicles({ tx, accountId, query }: AccountRequest) {
  // An empty text means that nothing is searched for: the condition and the order by nearness both
  // fall away, and names and plates alone decide.
  const typed = readVehicleSearch(query.search)
  const { ids, total } = await findPage(
    tx,
    {
      from: vehicles,
      where: and(eq(vehicles.AccountId, accountId), typed ? holdsText(vehicles.Search, typed) : undefined),
      sortBy: [...(typed ? [nearestVehiclesFirst(typed)] : []), vehicles.Name, vehicles.LicensePlate],
      descending: false,
      isSearch: typed !== '',
    },
    readPage(query),
  )
  // A condition on a set of ids promises no order, so the one that findPage settled is put back
  // here.
  return new List(await selectVehicles(tx).where(isOneOf(vehicles.Id, ids)).orderBy(inOrderOf(ids, vehicles.Id)), total)
}

export async function addVehicle({ tx, accountId, params, body }: AccountRequest) {
  // The same lock that changing and deleting take, so writes to the vehicles of one client go one
  // after another, and each renews the client's search text from a settled state.
  const client = await findClient(tx, accountId, params.clientId, 'no key update')
  const values = { AccountId: accountId, ClientId: client.Id, ...(await readVehicleBody(tx, accountId, body)) }
  const [added] = await tx.insert(vehicles).values(values).returning({ Id: vehicles.Id })
  await renewVehicleSearch(tx, eq(vehicles.Id, added!.Id))
  await renewClientSearch(tx, eq(clients.Id, client.Id))
  return findVehicleWithModel(tx, added!.Id)
}

export async function changeVehicle({ tx, accountId, params, body }: AccountRequest) {
  const { Id, ClientId } = await findVehicleOfClient(tx, accountId, params, 'key share')
  // The whole form is written: a field that the body leaves empty replaces the stored value and
  // does not keep it.
  await tx.update(vehicles).set(await readVehicleBody(tx, accountId, body)).where(eq(vehicles.Id, Id))
  await renewVehicleSearch(tx, eq(vehicles.Id, Id))
  await renewClientSearch(tx, eq(clients.Id, ClientId))
  // Only a change needs this step: a new vehicle has no orders yet, and one with orders is never
  // deleted.
  await renewSearch(tx, accountId, eq(orders.VehicleId, Id))
  return findVehicleWithModel(tx, Id)
}

export async function deleteVehicle({ tx, accountId, params }: AccountRequest) {
  // The strongest row lock: whoever asks findVehicle for a key share lock on this vehicle waits
  // until the count and the deletion are over.
  const { Id, ClientId } = await findVehicleOfClient(tx, accountId, params, 'update')
  if (await tx.$count(orders, eq(orders.VehicleId, Id))) {
    throw new Refusal(409, 'Нельзя удалить автомобиль: он есть в заказ-нарядах. Автомобили из заказов удалять нельзя, чтобы не потерять историю.')
  }
  await tx.delete(vehicles).where(eq(vehicles.Id, Id))
  // Comes after the deletion, so that the client is no longer found by this vehicle.
  await renewClientSearch(tx, eq(clients.Id, ClientId))
}

/** The vehicle that a path names. */
export const findVehicle = (tx: Queries, accountId: string, vehicleId: string | undefined, lock?: 'update' | 'key share') =>
  findOwn(tx, vehicles, accountId, vehicleId, { unknown: `Автомобиль ${vehicleId} не найден`, foreign: 'Нет доступа к этому автомобилю', lock })

async function findVehicleOfClient(tx: Queries, accountId: string, params: AccountRequest['params'], lock: 'update' | 'key share') {
  // The client is locked first, as everywhere: otherwise two changes could wait for each other for ever.
  const client = await findClient(tx, accountId, params.clientId, 'no key update')
  const vehicle = await findVehicle(tx, accountId, params.vehicleId, lock)
  // The account check above lets through any vehicle of the shop, so its owner is compared
  // separately.
  if (vehicle.ClientId !== client.Id) throw new Refusal(403, 'Автомобиль не принадлежит указанному клиенту')
  return vehicle
}

async function readVehicleBody(tx: Queries, accountId: string, body: unknown) {
  // The rest, named, holds the make and model as ids or typed names. findOrAddModel gives back ids
  // alone, and may add a typed name to the account's catalogue in the same transaction.
  const { LicensePlate, Year, VIN, Mileage, ...named } = readBody(vehicleBody, body)
  return { ...(await findOrAddModel(tx, accountId, named)), LicensePlate, Year, VIN, Mileage }
}

async function findVehicleWithModel(tx: Queries, vehicleId: string): Promise<Vehicle> {
  const [vehicle] = await selectVehicles(tx).where(eq(vehicles.Id, vehicleId))
  return vehicle!
}

/**
 * Sets no condition on the account, so a caller has to narrow it by ids or an account it has
 * checked. $dynamic lets callers and helpers such as readList go on building the query.
 */
export const selectVehicles = (tx: Queries) =>
  tx
    .select({
      Id: vehicles.Id,
      ClientId: vehicles.ClientId,
      MakeId: vehicles.MakeId,
      MakeName: vehicleMakes.Name,
      ModelId: vehicles.ModelId,
      ModelName: vehicleModels.Name,
      LicensePlate: vehicles.LicensePlate,
      Year: vehicles.Year,
      VIN: vehicles.VIN,
      Mileage: vehicles.Mileage,
    })
    .from(vehicles)
    .innerJoin(vehicleMakes, eq(vehicleMakes.Id, vehicles.MakeId))
    .innerJoin(vehicleModels, eq(vehicleModels.Id, vehicles.ModelId))
    .$dynamic()
