import { sql } from 'drizzle-orm'
import { boolean, index, integer, pgTable, smallint, text, uniqueIndex, uuid } from 'drizzle-orm/pg-core'
import type { BookingRequestStatus, SupplierCode } from '../../records/catalogues'
import type { DocumentType } from '../../records/documentSettings'
import { amount, createdAt, moment, primaryId, sortedText } from './columns'
import { accounts } from './operator'
import { orders } from './orders'

export const services = pgTable(
  'CatalogService',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    Name: sortedText().notNull(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.AccountId, table.Name, table.Id)],
)

/** Services and parts that are usually sold together. */
export const bundles = pgTable(
  'ServiceBundle',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    Name: text().notNull(),
    Description: text(),
    IsActive: boolean().notNull(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.AccountId)],
)
export const bundleItems = pgTable(
  'ServiceBundleItem',
  {
    Id: primaryId(),
    BundleId: uuid().notNull().references(() => bundles.Id, { onDelete: 'cascade' }),
    /** None: the item is a part. */
    ServiceId: uuid().references(() => services.Id, { onDelete: 'cascade' }),
    PartName: text(),
    PartArticle: text(),
    DefaultQuantity: amount().notNull(),
    DefaultPrice: amount(),
    SortOrder: integer().notNull(),
  },
  (table) => [index().on(table.BundleId), index().on(table.ServiceId)],
)

/** A part of the vehicle that a diagnostic sheet goes through. */
export const diagnosticNodes = pgTable(
  'DiagnosticNode',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    Name: sortedText().notNull(),
    SortOrder: integer().notNull(),
  },
  (table) => [index().on(table.AccountId)],
)

/** A post: a place in the shop where one vehicle is worked on. */
export const posts = pgTable(
  'ServicePost',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    Name: sortedText().notNull(),
    SortOrder: integer().notNull(),
    IsActive: boolean().notNull().default(true),
  },
  (table) => [uniqueIndex('ServicePost_Name').on(table.AccountId, sql`lower(${table.Name})`)],
)

/** Sent by a visitor of the shop's website. */
export const bookingRequests = pgTable(
  'BookingRequest',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    Status: smallint().$type<BookingRequestStatus>().notNull().default(0),
    DesiredAt: moment().notNull(),
    ClientName: text().notNull(),
    ClientPhone: text().notNull(),
    ServiceName: text().notNull(),
    VehicleInfo: text(),
    Notes: text(),
    ConvertedToOrderId: uuid().references(() => orders.Id),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.AccountId, table.CreatedAt), index().on(table.AccountId, table.Status)],
)

/** The shop's access to a parts supplier. Both keys are encrypted. */
export const supplierKeys = pgTable(
  'SupplierKeys',
  {
    AccountId: uuid().notNull().references(() => accounts.Id),
    SupplierCode: text().$type<SupplierCode>().notNull(),
    Key1: text(),
    Key2: text(),
  },
  (table) => [uniqueIndex().on(table.AccountId, table.SupplierCode)],
)

/** What the shop's printed documents carry: one row for each type. */
export const documentSettings = pgTable(
  'DocumentSettings',
  {
    AccountId: uuid().notNull().references(() => accounts.Id),
    DocumentType: smallint().$type<DocumentType>().notNull(),
    /** JSON text. */
    Content: text().notNull(),
  },
  (table) => [uniqueIndex().on(table.AccountId, table.DocumentType)],
)

/** The picture at the head of the shop's printed documents. */
export const documentLogos = pgTable('DocumentLogo', {
  AccountId: uuid().primaryKey().references(() => accounts.Id),
  /** Name of the stored file. */
  StoredName: text().notNull(),
})
