import { eq } from 'drizzle-orm'
import { BookingRequestStatus } from '../../records/catalogues'
import { ClientType } from '../../records/clients'
import { findBookingRequest } from '../catalogues/booking/bookingRequests'
import { findClientByPhone } from '../clients/findClientByPhone'
import type { Queries } from '../core/database'
import { lockAccount } from '../core/lockAccount'
import type { AccountRequest } from '../core/requests'
import { renewClientSearch } from '../search/clientSearch'
import { bookingRequests } from '../tables/catalogues'
import { clients } from '../tables/clients'
import { newId } from '../tables/ids'
import { notifyOfNewOrder } from './newOrderNotice'
import { createOrder } from './newOrders'

type BookingRequestRow = typeof bookingRequests.$inferSelect

/** Makes the work order that a visitor has asked for, once: whoever comes second gets the same one. */
export async function convertToOrder(change: AccountRequest) {
  const { tx, accountId, params } = change
  // Otherwise two bookings of a new visitor, accepted at the same moment, would make him a client twice.
  await lockAccount(tx, accountId)
  const request = await findBookingRequest(tx, accountId, params.requestId)
  if (request.ConvertedToOrderId) return { OrderId: request.ConvertedToOrderId }

  const OrderId = await createOrder(tx, accountId, {
    ClientId: (await findClientByPhone(tx, accountId, request.ClientPhone)) ?? (await addVisitor(tx, request)),
    PlannedStartAt: request.DesiredAt,
    Notes: writeNotes(request),
  })
  await tx
    .update(bookingRequests)
    .set({ Status: BookingRequestStatus.ConvertedToOrder, ConvertedToOrderId: OrderId })
    .where(eq(bookingRequests.Id, request.Id))
  await notifyOfNewOrder(change, OrderId)
  return { OrderId }
}

async function addVisitor(tx: Queries, { AccountId, ClientName, ClientPhone }: BookingRequestRow) {
  const Id = newId()
  await tx.insert(clients).values({ Id, AccountId, ClientType: ClientType.Individual, LastName: '', FirstName: ClientName, Phone: ClientPhone })
  await renewClientSearch(tx, eq(clients.Id, Id))
  return Id
}

const writeNotes = ({ ServiceName, VehicleInfo, Notes }: BookingRequestRow) =>
  [`Онлайн-запись: ${ServiceName}`, VehicleInfo && `Автомобиль: ${VehicleInfo}`, Notes].filter(Boolean).join('\n')
