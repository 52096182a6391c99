import { and, eq, type SQL, sql } from 'drizzle-orm'
import type { Queries } from '../core/database'
import { vehicleMakes, vehicleModels, vehicles } from '../tables/clients'
import { joinForSearch, readSearch, withoutGaps } from './search'

const [make, model, plate] = [vehicleMakes.Name, vehicleModels.Name, sql`coalesce(${vehicles.LicensePlate}, '')`]

/** Renews what vehicles are sorted and found by, once they have changed. */
export const renewVehicleSearch = (tx: Queries, ofVehicles: SQL) =>
  tx
    .update(vehicles)
    .set({
      Name: sql`left(${make} || ' ' || ${model}, 500)`,
      // Make, model and plate in one, since people type any part of it; then each of the others at the beginning of a line.
      Search: joinForSearch(...[sql`${make} || ${model} || ${plate}`, sql`${model} || ${plate}`, plate].map(withoutGaps)),
    })
    .from(vehicleModels)
    .innerJoin(vehicleMakes, eq(vehicleMakes.Id, vehicleModels.MakeId))
    .where(and(eq(vehicleModels.Id, vehicles.ModelId), ofVehicles))

/** What somebody types of a vehicle, as the text has it. */
export const readVehicleSearch = (typed = '') => readSearch(typed.replaceAll(/[\s.-]/g, ''))

/** Sorts first whose make, then whose model or plate, begins with what was typed. */
export const nearestVehiclesFirst = (typed: string) =>
  sql`case when starts_with(${vehicles.Search}, ${typed}) then 0 when strpos(${vehicles.Search}, chr(10) || ${typed}) > 0 then 1 else 2 end`
