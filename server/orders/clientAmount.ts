import { eq, sql } from 'drizzle-orm'
import { ClientPricingMode } from '../../records/orders'
import { serviceLines } from '../tables/orders'

/* What a service line costs the client, for the database to reckon with: price times quantity, as `serviceLineClientAmount` has it. */

const isByHour = eq(serviceLines.ClientPricingMode, ClientPricingMode.HourlyRate)
export const clientPrice = sql`case when ${isByHour} then coalesce(${serviceLines.ClientHourlyRate}, 0) else coalesce(${serviceLines.ClientPrice}, 0) end`
export const clientQuantity = sql`case when ${isByHour} then coalesce(${serviceLines.ClientHours}, 0) else coalesce(${serviceLines.ClientQuantity}, 1) end`
