import { and, eq, type SQL, sql } from 'drizzle-orm'
import type { vehicleBody, VehicleMake, VehicleModel } from '../../records/clients'
import type { Read } from '../../records/fields'
import { isNamed } from '../tables/columns'
import { db, Lock, type Queries } from '../core/database'
import { isId } from '../tables/ids'
import { Refusal } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { makesAndModels } from './makesAndModels'
import { vehicleMakes, vehicleModels } from '../tables/clients'

/* The names of makes and models are all that the shops share. Each stands once, whatever its letter case. */

export const listMakes = ({ tx }: UserRequest): Promise<VehicleMake[]> => tx.select().from(vehicleMakes).orderBy(vehicleMakes.Name)

export async function listModels({ tx, params }: UserRequest): Promise<VehicleModel[]> {
  if (!isId(params.makeId)) return []
  return tx
    .select({ Id: vehicleModels.Id, Name: vehicleModels.Name })
    .from(vehicleModels)
    .where(eq(vehicleModels.MakeId, params.makeId))
    .orderBy(vehicleModels.Name)
}

type NamedModel = Pick<Read<typeof vehicleBody>, 'MakeId' | 'MakeName' | 'ModelId' | 'ModelName'>

/** The make and model that a vehicle's form names: chosen ones, or typed names, which join the catalogue. */
export async function findOrAddModel(tx: Queries, { MakeId, MakeName, ModelId, ModelName }: NamedModel) {
  const makeId = (await findId(tx, vehicleMakes, MakeId)) ?? (await addMake(tx, MakeName))
  if (!makeId) throw new Refusal(400, 'Необходимо указать марку автомобиля')
  const modelId = (await findId(tx, vehicleModels, ModelId, eq(vehicleModels.MakeId, makeId))) ?? (await addModel(tx, makeId, ModelName))
  if (!modelId) throw new Refusal(400, 'Необходимо указать модель автомобиля')
  return { MakeId: makeId, ModelId: modelId }
}

async function findId(tx: Queries, table: typeof vehicleMakes | typeof vehicleModels, id: string | null, condition?: SQL) {
  if (!isId(id)) return undefined
  const [known] = await tx.select({ Id: table.Id }).from(table).where(and(eq(table.Id, id), condition))
  return known?.Id
}

/** Of two shops that type one name at the same moment the second waits here and finds the first one's. */
async function addMake(tx: Queries, typedName: string | null) {
  if (!typedName) return undefined
  const name = withSingleBlanks(typedName)
  await tx.insert(vehicleMakes).values({ Name: name }).onConflictDoNothing()
  const [make] = await tx.select({ Id: vehicleMakes.Id }).from(vehicleMakes).where(isNamed(vehicleMakes.Name, name))
  return make!.Id
}

async function addModel(tx: Queries, makeId: string, typedName: string | null) {
  if (!typedName) return undefined
  const name = withSingleBlanks(typedName)
  await tx.insert(vehicleModels).values({ MakeId: makeId, Name: name }).onConflictDoNothing()
  const isThisOne = and(eq(vehicleModels.MakeId, makeId), isNamed(vehicleModels.Name, name))
  const [model] = await tx.select({ Id: vehicleModels.Id }).from(vehicleModels).where(isThisOne)
  return model!.Id
}

const withSingleBlanks = (name: string) => name.replace(/\s+/g, ' ')

/** A make as the catalogue spells it. */
export async function spellMake(tx: Queries, name: string) {
  const [make] = await tx.select({ Name: vehicleMakes.Name }).from(vehicleMakes).where(isNamed(vehicleMakes.Name, withSingleBlanks(name)))
  return make?.Name ?? name
}

/** Adds what the list of common makes and models has gained since the last start. */
export const addCommonModels = () =>
  db.transaction(async (tx) => {
    await tx.execute(sql`select pg_advisory_xact_lock(${Lock.start})`)
    await tx.insert(vehicleMakes).values(Object.keys(makesAndModels).map((Name) => ({ Name }))).onConflictDoNothing()
    const makes = await tx.select().from(vehicleMakes)
    const idOf = new Map(makes.map((make) => [make.Name.toLowerCase(), make.Id]))
    const models = Object.entries(makesAndModels).flatMap(([make, names]) => names.map((Name) => ({ MakeId: idOf.get(make.toLowerCase())!, Name })))
    await tx.insert(vehicleModels).values(models).onConflictDoNothing()
  })
