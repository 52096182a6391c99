import { and, desc, eq, sql } from 'drizzle-orm'
import { type BookingRequest, bookingRequestBody, BookingRequestStatus } from '../../../records/catalogues'
import type { Queries } from '../../core/database'
import { EVERYTHING, readList, readPage } from '../../core/lists'
import { findOwn } from '../../core/ownRecords'
import { readBody } from '../../core/readBody'
import { type AccountRequest, List } from '../../core/requests'
import { bookingRequests } from '../../tables/catalogues'
import { orders } from '../../tables/orders'

/** Newest first: all, unless a part of the list is asked for. */
export async function listBookingRequests({ tx, accountId, query }: AccountRequest) {
  const isOwn = eq(bookingRequests.AccountId, accountId)
  const found = selectRequests(tx).where(isOwn).orderBy(desc(bookingRequests.CreatedAt), desc(bookingRequests.Id))
  const [rows, total] = await Promise.all([readList(found, readPage(query, EVERYTHING)), tx.$count(bookingRequests, isOwn)])
  return new List(rows, total)
}

/** How many bookings nobody has looked at. */
export const countNewRequests = ({ tx, accountId }: AccountRequest) =>
  tx.$count(bookingRequests, and(eq(bookingRequests.AccountId, accountId), eq(bookingRequests.Status, BookingRequestStatus.New)))

/** A booking that has become an order keeps that status, even if the sender's page still shows another one. */
export async function changeBookingRequest({ tx, accountId, params, body }: AccountRequest): Promise<BookingRequest> {
  const { Id, ConvertedToOrderId } = await findBookingRequest(tx, accountId, params.requestId)
  const { Status, Notes } = readBody(bookingRequestBody, body)
  await tx
    .update(bookingRequests)
    .set({ Status: ConvertedToOrderId ? BookingRequestStatus.ConvertedToOrder : Status, Notes })
    .where(eq(bookingRequests.Id, Id))
  const [changed] = await selectRequests(tx).where(eq(bookingRequests.Id, Id))
  return changed!
}

/** The booking that a path names, locked until the change is stored. */
export const findBookingRequest = (tx: Queries, accountId: string, requestId: string | undefined) =>
  findOwn(tx, bookingRequests, accountId, requestId, {
    unknown: `Заявка ${requestId} не найдена`,
    foreign: 'Заявка не найдена',
    foreignStatus: 404,
    lock: 'no key update',
  })

const selectRequests = (tx: Queries) =>
  tx
    .select({
      Id: bookingRequests.Id,
      Status: bookingRequests.Status,
      CreatedAt: bookingRequests.CreatedAt,
      DesiredAt: bookingRequests.DesiredAt,
      ClientName: bookingRequests.ClientName,
      ClientPhone: bookingRequests.ClientPhone,
      ServiceName: bookingRequests.ServiceName,
      VehicleInfo: bookingRequests.VehicleInfo,
      Notes: bookingRequests.Notes,
      ConvertedToOrderId: bookingRequests.ConvertedToOrderId,
      ConvertedToOrderNumber: sql<string | null>`${orders.OrderNumber}::text`,
    })
    .from(bookingRequests)
    .leftJoin(orders, eq(orders.Id, bookingRequests.ConvertedToOrderId))
