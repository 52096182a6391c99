/*
 * Makes accounts and the traces that their users and visitors leave: usage events, log entries and
 * demo requests. An account goes through createAccount, the same function that the operator's code
 * provides, while the others are plain rows with defaults that the caller's fields override.
 */
import type { Queries } from '../../core/database'
import { createAccount } from '../../operator/accounts'
import { usageEvents } from '../../tables/identity'
import { newId } from '../../tables/ids'
import { activityLogEntries, demoRequests } from '../../tables/operator'
import { NO_PASSWORD, uniqueAddress } from './admin'

interface AccountFields {
  name?: string
  email?: string
  phone?: string
  administrator?: { firstName?: string; lastName?: string; email?: string; passwordHash?: string; isEmailConfirmed?: boolean }
}

/**
 * The administrator is merged apart from the account's own fields, so naming only his email keeps
 * the default name, hash and confirmation. Both default addresses contain a new id, so repeated
 * calls do not collide. What comes back is the result of createAccount, not an id made here.
 */
export function makeAccount(tx: Queries, { administrator, ...fields }: AccountFields = {}) {
  return createAccount(tx, {
    name: 'Гараж на Лесной',
    email: uniqueAddress('garage'),
    phone: '+7 495 000-00-00',
    language: 'ru',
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

/** What a user has done on a screen. Opens the order list, unless something else is named. */
export async function makeUsageEvent(tx: Queries, accountId: string, UserId: string, fields: Partial<typeof usageEvents.$inferInsert> = {}) {
  const Id = newId()
  // An event dated back through CreatedAt has also occurred then, unless OccurredAt is named as
  // well.
  const OccurredAt = fields.CreatedAt ?? new Date().toISOString()
  await tx.insert(usageEvents).values({ Id, AccountId: accountId, UserId, EventType: 'page_view', Path: '/accounts/{id}/orders', OccurredAt, ...fields })
  return Id
}

/** An employee has created a work order, unless something else is named. */
export async function makeLogEntry(tx: Queries, accountId: string | null, fields: Partial<typeof activityLogEntries.$inferInsert> = {}) {
  const Id = newId()
  // The user is a fresh id with no row behind it. Path contains the real account id and Route the
  // pattern, so override both together.
  await tx.insert(activityLogEntries).values({
    Id,
    AccountId: accountId,
    UserId: newId(),
    UserName: 'Сергей Дорохов',
    UserEmail: 'dorohov@example.com',
    UserRole: 'Employee',
    IsImpersonated: false,
    Method: 'POST',
    Path: `/api/accounts/${accountId}/auto-service-orders`,
    Route: 'api/accounts/{accountId}/auto-service-orders',
    StatusCode: 200,
    DurationMs: 20,
    ...fields,
  })
  return Id
}

export async function makeDemoRequest(tx: Queries, fields: Partial<typeof demoRequests.$inferInsert> = {}) {
  const Id = newId()
  await tx.insert(demoRequests).values({ Id, Name: 'Глеб', Phone: '+7 900 555-01-02', ...fields })
  return Id
}
