import { isNotNull, isNull, sql } from 'drizzle-orm'
import { boolean, date, index, integer, pgTable, smallint, text, uniqueIndex, uuid } from 'drizzle-orm/pg-core'
import type { ClientType, Gender } from '../../records/clients'
import { createdAt, moment, primaryId, searchText, sortedText } from './columns'
import { accounts } from './operator'
import { orders } from './orders'

/** Where clients say they have heard of the shop. */
export const clientSources = pgTable(
  'ClientSource',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    Name: sortedText().notNull(),
    IsActive: boolean().notNull().default(true),
  },
  (table) => [index().on(table.AccountId)],
)

export const clients = pgTable(
  'AutoServiceClient',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    ClientType: smallint().$type<ClientType>().notNull(),
    LastName: text().notNull(),
    FirstName: text().notNull(),
    MiddleName: text(),
    FullNameGenitive: text(),
    OrganizationFullName: text(),
    OrganizationShortName: text(),
    INN: text(),
    KPP: text(),
    OGRN: text(),
    OGRNIP: text(),
    DirectorFullName: text(),
    DirectorFullNameGenitive: text(),
    DirectorPosition: text(),
    DirectorPositionGenitive: text(),
    DirectorGender: smallint().$type<Gender>(),
    LegalAddress: text(),
    ActsOnBasis: text(),
    BankName: text(),
    AccountNumber: text(),
    CorrespondentAccount: text(),
    BIK: text(),
    IsBudgetOrganization: boolean().notNull().default(false),
    PassportSeries: text(),
    PassportNumber: text(),
    PassportIssuedBy: text(),
    PassportIssuedAt: date(),
    PassportDivisionCode: text(),
    Phone: sortedText(),
    AdditionalPhone: text(),
    Notes: text(),
    SourceId: uuid().references(() => clientSources.Id),
    CreatedAt: createdAt(),
    /** By which lists name and sort the client. An index takes no more than these 500 signs. */
    Name: sortedText().notNull().generatedAlwaysAs(sql`
      left(case when "ClientType" = 1 then coalesce("OrganizationShortName", "OrganizationFullName", '')
      else btrim(regexp_replace("LastName" || ' ' || "FirstName" || ' ' || coalesce("MiddleName", ''), '\\s+', ' ', 'g')) end, 500)`),
    /** Everything that a search looks in; see clientSearch.ts. */
    Search: searchText().notNull().default(''),
  },
  (table) => [
    // Narrow, because every page of the list counts the shop's clients.
    index().on(table.AccountId),
    index().on(table.AccountId, table.Name, table.Id),
    index().on(table.AccountId, table.ClientType, table.Name, table.Id),
    index().on(table.AccountId, table.Phone, table.Id),
    index('AutoServiceClient_PhoneDescending').on(table.AccountId, table.Phone.desc().nullsLast(), table.Id.desc().nullsFirst()),
    index().on(table.AccountId, table.CreatedAt, table.Id),
    index('AutoServiceClient_Search').using('gin', table.AccountId, table.Search.op('gin_trgm_ops')),
    index().on(table.SourceId),
  ],
)

/** The catalogue that all accounts share, and beside it what each has typed itself. */
export const vehicleMakes = pgTable(
  'VehicleMake',
  {
    Id: primaryId(),
    /** Null in the shared catalogue. */
    AccountId: uuid().references(() => accounts.Id),
    Name: sortedText().notNull(),
  },
  (table) => [
    uniqueIndex('VehicleMake_Shared').on(sql`lower(${table.Name})`).where(isNull(table.AccountId)),
    uniqueIndex('VehicleMake_Own').on(table.AccountId, sql`lower(${table.Name})`).where(isNotNull(table.AccountId)),
  ],
)
export const vehicleModels = pgTable(
  'VehicleModel',
  {
    Id: primaryId(),
    AccountId: uuid().references(() => accounts.Id),
    MakeId: uuid().notNull().references(() => vehicleMakes.Id),
    Name: sortedText().notNull(),
  },
  (table) => [
    uniqueIndex('VehicleModel_Shared').on(table.MakeId, sql`lower(${table.Name})`).where(isNull(table.AccountId)),
    uniqueIndex('VehicleModel_Own').on(table.MakeId, table.AccountId, sql`lower(${table.Name})`).where(isNotNull(table.AccountId)),
  ],
)

export const vehicles = pgTable(
  'Vehicle',
  {
    Id: primaryId(),
    AccountId: uuid().notNull().references(() => accounts.Id),
    ClientId: uuid().notNull().references(() => clients.Id, { onDelete: 'cascade' }),
    MakeId: uuid().notNull().references(() => vehicleMakes.Id),
    ModelId: uuid().notNull().references(() => vehicleModels.Id),
    LicensePlate: text(),
    Year: integer(),
    VIN: text(),
    Mileage: integer(),
    CreatedAt: createdAt(),
    /** Make and model in one, which lists show and sort by. An index takes no more than 500 signs. */
    Name: sortedText().notNull().default(''),
    /** What it is found by; see vehicleSearch.ts. */
    Search: searchText().notNull().default(''),
  },
  (table) => [
    index().on(table.ClientId),
    index().on(table.AccountId),
    index().on(table.AccountId, table.Name),
    index('Vehicle_VIN').on(table.AccountId, sql`upper(${table.VIN})`),
    index('Vehicle_Search').using('gin', table.AccountId, table.Search.op('gin_trgm_ops')),
  ],
)

/** What a vehicle will need at its next visit. */
export const recommendations = pgTable(
  'VehicleRecommendation',
  {
    Id: primaryId(),
    VehicleId: uuid().notNull().references(() => vehicles.Id, { onDelete: 'cascade' }),
    Text: text().notNull(),
    DueAtMileage: integer(),
    DueAt: date(),
    CreatedByUserName: text(),
    CreatedInOrderId: uuid().references(() => orders.Id),
    CompletedInOrderId: uuid().references(() => orders.Id),
    CompletedAt: moment(),
    CreatedAt: createdAt(),
  },
  (table) => [index().on(table.VehicleId), index().on(table.CreatedInOrderId), index().on(table.CompletedInOrderId)],
)
