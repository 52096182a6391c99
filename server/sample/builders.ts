import { eq } from 'drizzle-orm'
import { mkdir, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { ClientType } from '../../records/clients'
import type { UserRoleName } from '../../records/identity'
import type { AccessRight } from '../../records/modules'
import { ClientPricingMode, DefectSeverity, MasterPricingMode, OrderStatus, PhotoKind } from '../../records/orders'
import { clients, recommendations, vehicles } from '../tables/clients'
import { renewClientSearch } from '../clients/clientSearch'
import { findOrAddModel } from '../clients/vehicleCatalogue'
import { bundleItems, bundles, posts, services } from '../tables/catalogues'
import type { Queries } from '../core/database'
import { newId } from '../tables/ids'
import { storedFilePath } from '../core/uploads'
import { masters, warehouseParts } from '../tables/finance'
import { createAccount } from '../operator/accounts'
import { salaryOf } from '../orders/changeOrder'
import { createOrder } from '../orders/newOrders'
import { renewSearch } from '../clients/orderSearch'
import { defects, deposits, orders, partLines, photos, serviceLines } from '../tables/orders'
import { accountRoles, userAccountRoles, users } from '../tables/admin'

/*
 * Records as a shop would have them, for the sample shop and for tests: whoever calls names what matters
 * to him, the rest is filled in.
 */

const uniqueAddress = (name: string) => `${name}-${newId()}@example.com`

/** Signs nobody in: no password has this hash. */
const NO_PASSWORD = '-'

interface AccountFields {
  name?: string
  email?: string
  phone?: string
  administrator?: { firstName?: string; lastName?: string; email?: string; passwordHash?: string; isEmailConfirmed?: boolean }
}

export function makeAccount(tx: Queries, { administrator, ...fields }: AccountFields = {}) {
  return createAccount(tx, {
    name: 'Гараж на Лесной',
    email: uniqueAddress('garage'),
    phone: '+7 495 000-00-00',
    ...fields,
    administrator: {
      firstName: 'Ольга',
      lastName: 'Климова',
      email: uniqueAddress('klimova'),
      passwordHash: NO_PASSWORD,
      isEmailConfirmed: true,
      ...administrator,
    },
  })
}

interface UserFields {
  Role?: UserRoleName
  FirstName?: string
  LastName?: string
  Email?: string
  PasswordHash?: string
  /** Held through a role of the account. */
  rights?: AccessRight[]
  roleName?: string
}

/** An employee of the account, unless another role is named; without an account a super-administrator. */
export async function makeUser(tx: Queries, accountId: string | null, { rights = [], roleName, ...fields }: UserFields = {}) {
  const userId = newId()
  await tx.insert(users).values({
    Id: userId,
    AccountId: accountId,
    Role: accountId ? 'Employee' : 'SuperAdmin',
    FirstName: 'Сергей',
    LastName: 'Дорохов',
    Email: uniqueAddress('dorohov'),
    PasswordHash: NO_PASSWORD,
    ...fields,
  })
  if (accountId && rights.length) {
    const roleId = newId()
    await tx.insert(accountRoles).values({ Id: roleId, AccountId: accountId, Name: roleName ?? `Роль ${roleId}`, AccessRights: rights })
    await tx.insert(userAccountRoles).values({ UserId: userId, RoleId: roleId })
  }
  return userId
}

export async function makeClient(tx: Queries, accountId: string, fields: Partial<typeof clients.$inferInsert> = {}) {
  const clientId = newId()
  await tx
    .insert(clients)
    .values({ Id: clientId, AccountId: accountId, ClientType: ClientType.Individual, LastName: 'Ежова', FirstName: 'Марина', ...fields })
  await renewClientSearch(tx, eq(clients.Id, clientId))
  return clientId
}

type VehicleFields = Partial<typeof vehicles.$inferInsert> & { MakeName?: string; ModelName?: string }

export async function makeVehicle(tx: Queries, clientId: string, { MakeName = 'LADA', ModelName = 'Vesta', ...fields }: VehicleFields = {}) {
  const vehicleId = newId()
  const [client] = await tx.select({ AccountId: clients.AccountId }).from(clients).where(eq(clients.Id, clientId))
  const model = await findOrAddModel(tx, client!.AccountId, { MakeId: null, MakeName, ModelId: null, ModelName })
  await tx.insert(vehicles).values({ Id: vehicleId, AccountId: client!.AccountId, ClientId: clientId, ...model, ...fields })
  await renewClientSearch(tx, eq(clients.Id, clientId))
  return vehicleId
}

export async function makeRecommendation(tx: Queries, vehicleId: string, fields: Partial<typeof recommendations.$inferInsert> = {}) {
  const recommendationId = newId()
  await tx.insert(recommendations).values({ Id: recommendationId, VehicleId: vehicleId, Text: 'Заменить ремень ГРМ', ...fields })
  return recommendationId
}

export async function makeService(tx: Queries, accountId: string, fields: Partial<typeof services.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(services).values({ Id, AccountId: accountId, Name: 'Замена масла и масляного фильтра', ...fields })
  return Id
}

interface BundleFields extends Partial<typeof bundles.$inferInsert> {
  items?: Partial<typeof bundleItems.$inferInsert>[]
}

/** Each item is one piece of a part, unless it says otherwise. */
export async function makeBundle(tx: Queries, accountId: string, { items = [], ...fields }: BundleFields = {}) {
  const BundleId = newId()
  await tx.insert(bundles).values({ Id: BundleId, AccountId: accountId, Name: 'ТО-1', IsActive: true, ...fields })
  for (const [SortOrder, item] of items.entries()) {
    await tx.insert(bundleItems).values({ BundleId, SortOrder, PartName: item.ServiceId ? null : 'Фильтр масляный', DefaultQuantity: 1, ...item })
  }
  return BundleId
}

/** A bay. */
export async function makePost(tx: Queries, accountId: string, fields: Partial<typeof posts.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(posts).values({ Id, AccountId: accountId, Name: `Подъёмник ${Id}`, SortOrder: 1, ...fields })
  return Id
}

export async function makeMaster(tx: Queries, accountId: string, fields: Partial<typeof masters.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(masters).values({ Id, AccountId: accountId, FullName: 'Гусев Павел Андреевич', Phone: '+7 (900) 555-01-17', ...fields })
  return Id
}

/** Lies in the stock as it was ordered, ten pieces, unless its quantities are named. */
export async function makeWarehousePart(tx: Queries, accountId: string, fields: Partial<typeof warehouseParts.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(warehouseParts).values({
    Id,
    AccountId: accountId,
    Article: 'W 811/80',
    Brand: 'MANN-FILTER',
    Name: 'Фильтр масляный',
    SupplierCode: 'manual',
    PurchasePrice: 520,
    OrderedQuantity: 10,
    ReceivedQuantity: 10,
    CurrentQuantity: 10,
    ...fields,
  })
  return Id
}

interface OrderFields extends Partial<typeof orders.$inferInsert> {
  Services?: Partial<typeof serviceLines.$inferInsert>[]
  Parts?: Partial<typeof partLines.$inferInsert>[]
}

/** An order stands as it is described: making it moves no stock and leaves no history. */
export async function makeOrder(tx: Queries, accountId: string, { Services = [], Parts = [], ...fields }: OrderFields = {}) {
  const madeAt = fields.CreatedAt ?? new Date().toISOString()
  const OrderId = await createOrder(tx, accountId, { UpdatedAt: madeAt, StatusChangedAt: madeAt, ...fields })
  const work = {
    ServiceName: 'Замена масла и масляного фильтра',
    ClientPricingMode: ClientPricingMode.Price,
    ClientPrice: 900,
    ClientQuantity: 1,
    MasterPricingMode: MasterPricingMode.HourlyRate,
    CreatedAt: madeAt,
  }
  const part = {
    Article: 'W 811/80',
    Brand: 'MANN-FILTER',
    Name: 'Фильтр масляный',
    SupplierCode: 'manual',
    PurchasePrice: 520,
    SalePrice: 676,
    Quantity: 1,
    MarkupPercent: 30,
    CreatedAt: madeAt,
  }
  const usualService = Services.some((line) => !line.ServiceId) ? await makeService(tx, accountId) : ''
  const services = Services.map((line, SortOrder) => ({ ServiceId: usualService, ...work, ...line, OrderId, SortOrder }))
  const order = { Status: fields.Status ?? OrderStatus.New, SalaryAt: fields.SalaryAt ?? null }
  if (services.length) await tx.insert(serviceLines).values(services.map((line) => ({ ...line, ...salaryOf(line, order) })))
  if (Parts.length) await tx.insert(partLines).values(Parts.map((line, SortOrder) => ({ ...part, ...line, OrderId, SortOrder })))
  if (Services.length || Parts.length) await renewSearch(tx, accountId, eq(orders.Id, OrderId))
  return OrderId
}

export async function makeDeposit(tx: Queries, orderId: string, fields: Partial<typeof deposits.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(deposits).values({ Id, OrderId: orderId, Amount: 1000, ...fields })
  return Id
}

export async function makeDefect(tx: Queries, orderId: string, fields: Partial<typeof defects.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(defects).values({ Id, OrderId: orderId, Description: 'Передние колодки изношены до 2 мм', Severity: DefectSeverity.Critical, ...fields })
  return Id
}

/** With its file in the data folder. */
export async function makePhoto(tx: Queries, orderId: string, { picture = JPEG_HEAD, ...fields }: Partial<typeof photos.$inferInsert> & { picture?: Buffer } = {}) {
  const Id = newId()
  const StoredName = newId()
  await mkdir(path.dirname(storedFilePath(StoredName)), { recursive: true })
  await writeFile(storedFilePath(StoredName), picture, { mode: 0o600 })
  await tx.insert(photos).values({ Id, OrderId: orderId, Kind: PhotoKind.Inspection, OriginalFileName: 'IMG_0417.jpg', StoredName, ...fields })
  return Id
}

/** Enough for a picture that nobody looks at. */
const JPEG_HEAD = Buffer.from([0xff, 0xd8, 0xff, 0xe0])

const DAY = 24 * 60 * 60 * 1000
export const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString()
