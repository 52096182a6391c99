import { and, eq, isNull, or, sql } from 'drizzle-orm'
import type { vehicleBody, VehicleMake, VehicleModel } from '../../records/clients'
import type { Read } from '../../records/fields'
import { db, Lock, type Queries } from '../core/database'
import { Refusal } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { vehicleMakes, vehicleModels, vehicles } from '../tables/clients'
import { isNamed } from '../tables/columns'
import { isId } from '../tables/ids'
import { makesAndModels } from './makesAndModels'

/* All accounts share one catalogue of makes and models. What a shop types itself only that shop sees: people type anything into any field. */

type Catalogue = typeof vehicleMakes | typeof vehicleModels

const isVisible = (table: Catalogue, accountId: string | null) =>
  accountId ? or(isNull(table.AccountId), eq(table.AccountId, accountId)) : isNull(table.AccountId)

export const listMakes = ({ tx, caller }: UserRequest): Promise<VehicleMake[]> =>
  tx.select({ Id: vehicleMakes.Id, Name: vehicleMakes.Name }).from(vehicleMakes).where(isVisible(vehicleMakes, caller.accountId)).orderBy(vehicleMakes.Name)

export async function listModels({ tx, caller, params }: UserRequest): Promise<VehicleModel[]> {
  if (!isId(params.makeId)) return []
  return tx
    .select({ Id: vehicleModels.Id, Name: vehicleModels.Name })
    .from(vehicleModels)
    .where(and(eq(vehicleModels.MakeId, params.makeId), isVisible(vehicleModels, caller.accountId)))
    .orderBy(vehicleModels.Name)
}

type NamedModel = Pick<Read<typeof vehicleBody>, 'MakeId' | 'MakeName' | 'ModelId' | 'ModelName'>

/** The make and model that a vehicle's form names: chosen ones, or typed names, which join the account's own. */
export async function findOrAddModel(tx: Queries, accountId: string, { MakeId, MakeName, ModelId, ModelName }: NamedModel) {
  const makeId = (await findId(tx, vehicleMakes, accountId, MakeId)) ?? (await findOrAdd(tx, vehicleMakes, accountId, MakeName))
  if (!makeId) throw new Refusal(400, 'Необходимо указать марку автомобиля')
  const modelId = (await findId(tx, vehicleModels, accountId, ModelId, makeId)) ?? (await findOrAdd(tx, vehicleModels, accountId, ModelName, makeId))
  if (!modelId) throw new Refusal(400, 'Необходимо указать модель автомобиля')
  return { MakeId: makeId, ModelId: modelId }
}

/** A model is looked for among those of its make. */
const ofMake = (makeId: string | undefined) => (makeId ? eq(vehicleModels.MakeId, makeId) : undefined)

async function findId(tx: Queries, table: Catalogue, accountId: string, id: string | null, makeId?: string) {
  if (!isId(id)) return undefined
  const [known] = await tx.select({ Id: table.Id }).from(table).where(and(eq(table.Id, id), isVisible(table, accountId), ofMake(makeId)))
  return known?.Id
}

/** Of two colleagues who type one name at the same moment the second waits at the insert and finds the first one's. */
async function findOrAdd(tx: Queries, table: Catalogue, accountId: string, typedName: string | null, makeId?: string) {
  if (!typedName) return undefined
  const name = withSingleBlanks(typedName)
  const findNamed = async () => {
    const isThisOne = and(isVisible(table, accountId), ofMake(makeId), isNamed(table.Name, name))
    // The shared entry comes first.
    const [known] = await tx.select({ Id: table.Id }).from(table).where(isThisOne).orderBy(sql`${table.AccountId} nulls first`).limit(1)
    return known?.Id
  }
  const known = await findNamed()
  if (known) return known
  const entry = { AccountId: accountId, Name: name }
  await (makeId ? tx.insert(vehicleModels).values({ ...entry, MakeId: makeId }) : tx.insert(vehicleMakes).values(entry)).onConflictDoNothing()
  return findNamed()
}

const withSingleBlanks = (name: string) => name.replace(/\s+/g, ' ')

/** A make as the shared catalogue spells it. */
export async function spellMake(tx: Queries, name: string) {
  const isThisOne = and(isNull(vehicleMakes.AccountId), isNamed(vehicleMakes.Name, withSingleBlanks(name)))
  const [make] = await tx.select({ Name: vehicleMakes.Name }).from(vehicleMakes).where(isThisOne)
  return make?.Name ?? name
}

/** Adds what the list of common makes and models has gained since the last start. */
export const addCommonModels = () =>
  db.transaction(async (tx) => {
    await tx.execute(sql`select pg_advisory_xact_lock(${Lock.start})`)
    await tx.insert(vehicleMakes).values(Object.keys(makesAndModels).map((Name) => ({ Name }))).onConflictDoNothing()
    const makes = await tx.select().from(vehicleMakes).where(isNull(vehicleMakes.AccountId))
    const idOf = new Map(makes.map((make) => [make.Name.toLowerCase(), make.Id]))
    const models = Object.entries(makesAndModels).flatMap(([make, names]) => names.map((Name) => ({ MakeId: idOf.get(make.toLowerCase())!, Name })))
    await tx.insert(vehicleModels).values(models).onConflictDoNothing()
    await shareTypedModels(tx)
  })

/**
 * A make or model that a shop had typed before it became common would be listed twice: its vehicles go over to the shared
 * entry.
 */
async function shareTypedModels(tx: Queries) {
  // Locked, so that no further vehicle takes one of them.
  const { rows: typed } = await tx.execute<{ Id: string; AccountId: string; Name: string; MakeId: string }>(sql`
    select model."Id", model."AccountId", model."Name", common."Id" as "MakeId"
    from ${vehicleModels} model join ${vehicleMakes} make on make."Id" = model."MakeId"
      join ${vehicleMakes} common on common."AccountId" is null and lower(common."Name") = lower(make."Name")
    where model."AccountId" is not null and (make."AccountId" is not null or exists (
      select from ${vehicleModels} twin where twin."MakeId" = make."Id" and twin."AccountId" is null and lower(twin."Name") = lower(model."Name")))
    for update of model, make`)
  for (const { Id, AccountId, Name, MakeId } of typed) {
    const ModelId = await findOrAdd(tx, vehicleModels, AccountId, Name, MakeId)
    await tx.update(vehicles).set({ MakeId, ModelId }).where(and(eq(vehicles.AccountId, AccountId), eq(vehicles.ModelId, Id)))
    await tx.delete(vehicleModels).where(eq(vehicleModels.Id, Id))
  }
  await tx.execute(sql`
    delete from ${vehicleMakes} make using ${vehicleMakes} common
    where make."AccountId" is not null and common."AccountId" is null and lower(common."Name") = lower(make."Name")
      and not exists (select from ${vehicleModels} model where model."MakeId" = make."Id")`)
}
