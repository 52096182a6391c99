import { eq, sql } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { makeAccount } from '../sample/builders/operator'
import { attempts } from '../tables/core'
import { userSessions } from '../tables/identity'
import { signIn, useTestServer } from '../testing/testServer'
import { db } from './database'
import { startHourlyCleanUp } from './hourlyCleanUp'

useTestServer()

const age = (session: string, interval: string, IsRemembered = true) =>
  db.update(userSessions).set({ IsRemembered, LastUsedAt: sql`now() - ${interval}::interval` }).where(eq(userSessions.Id, session))

test('what has expired is deleted, and nothing else', async () => {
  const { administratorId } = await makeAccount(db)
  const [live, expired, forgotten] = [await signIn(administratorId), await signIn(administratorId), await signIn(administratorId)]
  await age(live.session, '29 days')
  await age(expired.session, '31 days')
  await age(forgotten.session, '25 hours', false)
  await db.insert(attempts).values([{ Kind: 'old', Key: '', CreatedAt: '2020-01-01T00:00:00.000Z' }, { Kind: 'new', Key: '' }])

  startHourlyCleanUp()()
  await vi.waitFor(async () => expect(await db.select({ Kind: attempts.Kind }).from(attempts)).toEqual([{ Kind: 'new' }]))
  expect(await db.select({ Id: userSessions.Id }).from(userSessions)).toEqual([{ Id: live.session }])
})
