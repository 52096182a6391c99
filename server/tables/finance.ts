import { isNull } from 'drizzle-orm'
import { date, index, integer, pgTable, smallint, text, unique, uniqueIndex, uuid } from 'drizzle-orm/pg-core'
import type { CashOperationType } from '../../records/finance'
import { amount, createdAt, moment, primaryId, rate, sortedText } from './columns'
import { accounts } from './operator'
import { orders } from './orders'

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

/** What a master was paid; the period is free. */
export const salaryPayments = pgTable(
  'SalaryPayment',
  {
    Id: primaryId(),
    MasterId: uuid().notNull().references(() => masters.Id),
    Amount: amount().notNull(),
    PaidAt: date().notNull(),
    PeriodFrom: date(),
    PeriodTo: date(),
    Note: text(),
  },
  (table) => [index().on(table.MasterId, table.PaidAt)],
)

/** An order that brings a master, or all of its masters, no salary. */
export const salaryExclusions = pgTable(
  'SalaryExclusion',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    OrderId: uuid().notNull().references(() => orders.Id),
    MasterId: uuid().references(() => masters.Id),
    Reason: text(),
    ExcludedByUserName: text().notNull(),
    CreatedAt: createdAt(),
  },
  (table) => [unique('SalaryExclusion_Pair').on(table.OrderId, table.MasterId).nullsNotDistinct(), index().on(table.AccountId)],
)

export const cashShifts = pgTable(
  'CashShift',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    OpenedAt: createdAt(),
    OpenedByName: text().notNull(),
    ClosedAt: moment(),
    OpeningBalance: amount().notNull(),
    ClosingBalance: amount(),
    /** What was counted at closing, less what should have been there. */
    Discrepancy: amount(),
    Notes: text(),
  },
  (table) => [uniqueIndex('CashShift_Open').on(table.AccountId).where(isNull(table.ClosedAt)), index().on(table.AccountId, table.OpenedAt, table.Id)],
)

export const cashOperations = pgTable(
  'CashOperation',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    ShiftId: uuid().notNull().references(() => cashShifts.Id),
    Type: smallint().$type<CashOperationType>().notNull(),
    Amount: amount().notNull(),
    Description: text().notNull(),
    PerformedByName: text().notNull(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.ShiftId), index().on(table.AccountId, table.CreatedAt, table.Id)],
)
