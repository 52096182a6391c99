/*
 * Builds an order with its service and part lines, and the deposits, defects and photos that refer
 * to it. The order itself comes from createOrder; the lines are then written straight to their
 * tables with salaries worked out by salaryOf, and the search is renewed last, once they are there
 * to be found.
 */
import { eq } from 'drizzle-orm'
import { ClientPricingMode, DefectSeverity, MasterPricingMode, OrderStatus, PhotoKind } from '../../../records/orders'
import type { Queries } from '../../core/database'
import { createOrder } from '../../orders/newOrders'
import { salaryOf } from '../../orders/storeOrder'
import { renewSearch } from '../../search/orderSearch'
import { newId } from '../../tables/ids'
import { defects, deposits, orders, partLines, photos, serviceLines } from '../../tables/orders'
import { makeService } from './catalogues'
import { storeFile } from './storeFile'

interface OrderFields extends Partial<typeof orders.$inferInsert> {
  Services?: Partial<typeof serviceLines.$inferInsert>[]
  Parts?: Partial<typeof partLines.$inferInsert>[]
}

/** An order stands as it is described: making it moves no stock and leaves no history. */
export async function makeOrder(tx: Queries, accountId: string, { Services = [], Parts = [], ...fields }: OrderFields = {}) {
  // One moment serves the order and its lines, so an order dated back has no lines from today.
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
  // Lines that name no service share a single one, made only when needed. If every line names its
  // own, each overrides the shared value.
  const usualService = Services.some((line) => !line.ServiceId) ? await makeService(tx, accountId) : ''
  // OrderId and SortOrder come after the line's own fields, so a line cannot move to another order
  // or place.
  const services = Services.map((line, SortOrder) => ({ ServiceId: usualService, ...work, ...line, OrderId, SortOrder }))
  // The salary depends on these two, so they get explicit values where the caller has left them
  // out.
  const order = { Status: fields.Status ?? OrderStatus.New, SalaryAt: fields.SalaryAt ?? null }
  // What salaryOf returns wins over the same fields on the line. The length is checked because
  // Drizzle refuses an insert of no rows.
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
  // JPEG_HEAD is declared further down, which works because a default value is read at the call,
  // after the module has loaded.
  const StoredName = await storeFile(picture)
  await tx.insert(photos).values({ Id, OrderId: orderId, Kind: PhotoKind.Inspection, OriginalFileName: 'IMG_0417.jpg', StoredName, ...fields })
  return Id
}

/** Enough for a picture that nobody looks at. */
const JPEG_HEAD = Buffer.from([0xff, 0xd8, 0xff, 0xe0])
