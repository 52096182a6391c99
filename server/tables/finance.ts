import { index, integer, pgTable, text, uuid } from 'drizzle-orm/pg-core'
import { createdAt, moment, primaryId, rate, sortedText } from './columns'
import { accounts } from './operator'

/** A mechanic. One who is deleted is only hidden: orders go on naming him. */
export const masters = pgTable(
  'Master',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    FullName: sortedText().notNull(),
    Phone: text().notNull(),
    PassportData: text(),
    Notes: text(),
    DeletedAt: moment(),
  },
  (table) => [index().on(table.AccountId)],
)

/** Parts of one kind, ordered or in stock. */
export const warehouseParts = pgTable(
  'WarehousePart',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    Article: text().notNull().default(''),
    Brand: text().notNull().default(''),
    Name: text().notNull(),
    SupplierCode: text().notNull().default(''),
    OfferKey: text(),
    PurchasePrice: rate().notNull(),
    OrderedQuantity: integer().notNull(),
    ReceivedQuantity: integer().notNull().default(0),
    CurrentQuantity: integer().notNull().default(0),
    OrderedAt: createdAt(),
    ReceivedAt: moment(),
    /** The order's line for which it was ordered at a supplier; until something is received it follows that line. */
    OrderedForLineId: uuid(),
  },
  (table) => [index().on(table.AccountId, table.OrderedAt)],
)
