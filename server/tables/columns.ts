import { sql } from 'drizzle-orm'
import { customType, numeric, type PgColumn, uuid } from 'drizzle-orm/pg-core'
import pg from 'pg'
import { newId } from './ids'

export const primaryId = () => uuid().primaryKey().$defaultFn(newId)

/** A text that is sorted and compared as Russian text, without regard to case. */
export const sortedText = customType<{ data: string }>({ dataType: () => 'text collate "und-x-icu"' })
/** Whether such a column holds the name, in whatever letter case. */
export const isNamed = (column: PgColumn, name: string) => sql`lower(${column}) = lower(${name}::text collate "und-x-icu")`

/** Unlike `new Date` it understands a year that was typed as "26", and the odd seconds of the time zones of those days. */
const readMoment: (value: string) => Date = pg.types.getTypeParser(pg.types.builtins.TIMESTAMPTZ)

/** A moment, read and written in the form in which replies carry it. */
export const moment = customType<{ data: string; driverData: string }>({
  dataType: () => 'timestamp(3) with time zone',
  fromDriver: (value) => readMoment(value).toISOString(),
})
export const createdAt = () => moment().notNull().default(sql`now()`)

/** Amounts that are paid or counted, in roubles and kopecks. */
export const amount = () => numeric({ precision: 14, scale: 2, mode: 'number' })
/** Prices, rates and hours. */
export const rate = () => numeric({ precision: 16, scale: 4, mode: 'number' })

/** Texts joined for searching: lower case, "ё" as "е", compared letter by letter. */
export const searchText = customType<{ data: string }>({ dataType: () => 'text collate "C"' })
