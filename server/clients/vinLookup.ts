/*
 * Finds make, model and year for a VIN. Each source returns VehicleFacts, or undefined when it
 * knows nothing, and that undefined is what passes the question on; a null inside the facts only
 * means that this one detail is unknown. At the end lookUpVin gives the make the shared
 * catalogue's spelling, whichever source it came from.
 */
import { and, desc, eq, sql } from 'drizzle-orm'
import type { VinLookupResult } from '../../records/clients'
import { callService, contentOf } from '../core/callService'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { settings } from '../core/settings'
import { vehicles } from '../tables/clients'
import { manufacturerCodes } from './manufacturerCodes'
import { spellMake } from './vehicleCatalogue'
import { selectVehicles } from './vehicles'

type VehicleFacts = Omit<VinLookupResult, 'Vin'>

const VIN_LENGTH = 17

/** Asks the shop's own vehicles, the VIN service and the manufacturers' codes, until one knows anything. */
export async function lookUpVin({ tx, accountId, query }: AccountRequest): Promise<VinLookupResult> {
  // Capitals are needed further on: the stored VIN is compared in capitals, and the year codes are
  // capital letters and digits.
  const vin = query.vin?.trim().toUpperCase()
  if (!vin) throw new Refusal(400, 'VIN не задан')
  // A VIN of another length skips all three sources, the outside service included, and ends in the
  // 404 below.
  const facts =
    vin.length === VIN_LENGTH ? ((await findOwnVehicle(tx, accountId, vin)) ?? (await askVinService(vin)) ?? readManufacturerCode(vin)) : undefined
  if (!facts) throw new Refusal(404, 'Не удалось определить авто по VIN')
  return { Vin: vin, ...facts, MakeName: facts.MakeName && (await spellMake(tx, facts.MakeName)) }
}

async function findOwnVehicle(tx: AccountRequest['tx'], accountId: string, vin: string): Promise<VehicleFacts | undefined> {
  // Several vehicles of a shop may carry one VIN; the one added last answers.
  const [vehicle] = await selectVehicles(tx)
    .where(and(eq(vehicles.AccountId, accountId), eq(sql`upper(${vehicles.VIN})`, vin)))
    .orderBy(desc(vehicles.CreatedAt), desc(vehicles.Id))
    .limit(1)
  return vehicle && { MakeName: vehicle.MakeName, ModelName: vehicle.ModelName, Year: vehicle.Year }
}

/** A service that fails leaves the question to the next source. */
async function askVinService(vin: string): Promise<VehicleFacts | undefined> {
  if (!settings.vinUrl) return undefined
  const address = new URL(settings.vinUrl)
  // Replaces only this parameter and keeps others that the configured address has.
  address.searchParams.set('vin', vin)
  try {
    const answer = await callService('VIN', address, { headers: { authorization: `Bearer ${settings.vinKey}` } })
    return answer.status === 404 ? undefined : readFacts(contentOf(answer))
  } catch {
    return undefined
  }
}

function readFacts(reply: unknown): VehicleFacts | undefined {
  // Object turns null into an empty object, so a reply without content gives three unknown fields
  // and no exception.
  const { MakeName, ModelName, Year } = Object(reply) as Record<string, unknown>
  const facts = { MakeName: readName(MakeName), ModelName: readName(ModelName), Year: Number.isInteger(Year) ? (Year as number) : null }
  return facts.MakeName || facts.ModelName || facts.Year ? facts : undefined
}

/**
 * PostgreSQL text cannot hold a NUL character, and the make goes into a query later. A blank name
 * becomes null.
 */
const readName = (value: unknown) => (typeof value === 'string' && value.replaceAll('\0', '').trim()) || null

function readManufacturerCode(vin: string): VehicleFacts | undefined {
  const maker = manufacturerCodes.find(({ codes }) => codes.split(' ').includes(vin.slice(0, 3)))
  if (!maker) return undefined
  const Year = maker.writesYear ? readYear(vin[9]!) : null
  // A code without a make is still worth an answer if the year can be read.
  return maker.make || Year ? { MakeName: maker.make, ModelName: null, Year } : undefined
}

/**
 * The place of a character is its distance from 2010: A is 0, Y is 20, 1 is 21 and 9 is 29.
 */
const yearCodes = 'ABCDEFGHJKLMNPRSTVWXY123456789'

/** The codes come round every 30 years. A car of the coming year is sold in this one already: only its papers tell it from an old one. */
function readYear(code: string) {
  const place = yearCodes.indexOf(code)
  if (place < 0) return null
  const latest = 2010 + place
  const present = new Date().getFullYear()
  // In 2026, T gives 2026 and V gives 2027, which might as well be 1996 and 1997, so no year is
  // named. W gives 2028, too far ahead, and becomes 1998.
  if (latest === present || latest === present + 1) return null
  return latest > present ? latest - 30 : latest
}
