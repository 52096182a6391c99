import { sql } from 'drizzle-orm'
import { pushDevice } from '../../records/identity'
import { readBody } from '../core/readBody'
import { readPlatform } from '../core/readPlatform'
import type { UserRequest } from '../core/requests'
import { pushDevices } from '../tables/identity'

/** A phone belongs to whoever signed in on it last. Its time tells the phones in use from those of the past. */
export async function registerPushDevice({ tx, caller, body }: UserRequest) {
  const { Token, Platform } = readBody(pushDevice, body)
  const owner = { UserId: caller.userId, Platform: readPlatform(Platform) }
  if (caller.operator) return
  await tx.insert(pushDevices).values({ Token, ...owner }).onConflictDoUpdate({ target: pushDevices.Token, set: { ...owner, CreatedAt: sql`now()` } })
}
