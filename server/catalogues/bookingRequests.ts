import { and, eq } from 'drizzle-orm'
import { BookingRequestStatus } from '../../records/catalogues'
import type { AccountRequest } from '../core/requests'
import { bookingRequests } from '../tables/catalogues'

/** How many requests nobody has looked at. */
export const countNewRequests = ({ tx, accountId }: AccountRequest) =>
  tx.$count(bookingRequests, and(eq(bookingRequests.AccountId, accountId), eq(bookingRequests.Status, BookingRequestStatus.New)))
