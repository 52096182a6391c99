import { eq, sql } from 'drizzle-orm'
import { afterEach, describe, expect, test, vi } from 'vitest'
import type { UserProfile, UserSession } from '../../records/identity'
import { signAccessToken } from '../core/caller'
import { db } from '../core/database'
import { settings } from '../core/settings'
import { makeUser } from '../sample/builders/admin'
import { makeAccount } from '../sample/builders/operator'
import { users } from '../tables/admin'
import { userSessions } from '../tables/identity'
import { accounts } from '../tables/operator'
import { ask, signIn, useTestServer } from '../testing/testServer'

useTestServer()

const refresh = (cookie: string | undefined, body = {}) =>
  ask<UserProfile>('POST', 'auth/refresh', body, { cookies: cookie ? { refresh_token: cookie } : {} })

const age = (session: string, interval: string) =>
  db.update(userSessions).set({ LastUsedAt: sql`now() - ${interval}::interval` }).where(eq(userSessions.Id, session))

describe('refresh', () => {
  test('serves two tabs at once, and goes on with the same cookie', async () => {
    const { administratorId } = await makeAccount(db)
    const { cookie } = await signIn(administratorId)
    const replies = await Promise.all([refresh(cookie), refresh(cookie)])
    for (const { status, content, reply } of replies) {
      expect(status).toBe(200)
      expect(content).toMatchObject({ UserId: administratorId, RefreshToken: null })
      expect(reply.cookies).toMatchObject([{ value: cookie, maxAge: 2_592_000 }])
    }
    expect(await refresh(cookie)).toMatchObject({ status: 200 })
    expect(await refresh(undefined, { RefreshToken: cookie }), 'an older client').toMatchObject({ status: 200 })
  })

  test('ends in 401, for a closed shop in 403, and takes the cookie away', async () => {
    const { accountId, administratorId } = await makeAccount(db)
    const { cookie, session } = await signIn(administratorId)
    const over = 'Сессия завершена, войдите заново'

    await db.update(accounts).set({ IsActive: false }).where(eq(accounts.Id, accountId))
    const closed = await refresh(cookie)
    expect(closed).toMatchObject({ status: 403, errors: ['Аккаунт автосервиса отключён'] })
    expect(closed.reply.cookies).toMatchObject([{ name: 'refresh_token', value: '', path: '/api/auth' }])
    await db.update(accounts).set({ IsActive: true }).where(eq(accounts.Id, accountId))

    await db.update(users).set({ IsActive: false }).where(eq(users.Id, administratorId))
    expect(await refresh(cookie)).toMatchObject({ status: 401, errors: [over] })
    await db.update(users).set({ IsActive: true }).where(eq(users.Id, administratorId))

    await age(session, '29 days')
    expect(await refresh(cookie), 'switched on again').toMatchObject({ status: 200 })
    await age(session, '31 days')
    expect(await refresh(cookie)).toMatchObject({ status: 401, errors: [over] })
    await db.update(userSessions).set({ IsRemembered: false }).where(eq(userSessions.Id, session))
    await age(session, '25 hours')
    expect(await refresh(cookie)).toMatchObject({ status: 401, errors: [over] })
    expect(await refresh(undefined)).toMatchObject({ status: 401, errors: [over] })
  })
})

test.each([
  ['a user', '89 days', '91 days'],
  ['an operator', '23 hours', '25 hours'],
])('the session of %s ends some time after the sign-in, however much it is used', async (who, live, over) => {
  const { administratorId } = await makeAccount(db)
  const device = await signIn(who === 'a user' ? administratorId : await makeUser(db, null))
  for (const [interval, status] of [[live, 200], [over, 401]] as const) {
    await db.update(userSessions).set({ CreatedAt: sql`now() - ${interval}::interval` }).where(eq(userSessions.Id, device.session))
    expect(await refresh(device.cookie), interval).toMatchObject({ status })
    expect(await device.get('auth/sessions'), interval).toMatchObject({ status })
  }
})

test("a page of another site, whose requests come without the cookie, can't take it away", async () => {
  for (const path of ['auth/logout', 'auth/refresh']) expect((await ask('POST', path, {})).reply.cookies, path).toEqual([])
})

const bearer = (subject: Parameters<typeof signAccessToken>[0]) => ({ authorization: `Bearer ${signAccessToken(subject)}` })

describe('an access token past its time', () => {
  afterEach(() => {
    vi.useRealTimers()
  })

  test('still counts under api/auth/ beside the cookie of its session, and nowhere else', async () => {
    const { accountId, administratorId } = await makeAccount(db)
    const own = await signIn(administratorId)
    const other = await signIn(administratorId)
    const operatorId = await makeUser(db, null)
    const operator = await signIn(operatorId)

    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - (settings.accessTokenMinutes + 1) * 60_000 })
    const late = bearer({ user: administratorId, session: own.session })
    const lateOperator = bearer({ user: administratorId, session: operator.session, operator: operatorId })
    vi.useRealTimers()

    const cases = [
      ['auth/sessions', late, own.cookie, 200],
      ['auth/sessions', late, other.cookie, 401],
      ['auth/sessions', late, undefined, 401],
      [`accounts/${accountId}/modules`, late, own.cookie, 401],
      ['auth/sessions', lateOperator, operator.cookie, 401],
    ] as const
    for (const [path, headers, cookie, status] of cases) {
      const reply = await ask('GET', path, undefined, { headers, cookies: cookie ? { refresh_token: cookie } : {} })
      expect(reply.status, path).toBe(status)
    }
  })
})

describe('sessions', () => {
  test('are listed while they live: this device first, then the latest used', async () => {
    const { administratorId } = await makeAccount(db)
    const [old, recent, current, expired] = [await signIn(administratorId), await signIn(administratorId), await signIn(administratorId), await signIn(administratorId)]
    await age(old.session, '2 days')
    await age(recent.session, '1 day')
    await age(current.session, '3 days')
    await age(expired.session, '31 days')
    const { content } = await current.get<UserSession[]>('auth/sessions')
    expect(content.map(({ Id, IsCurrent }) => [Id, IsCurrent])).toEqual([[current.session, true], [recent.session, false], [old.session, false]])
  })

  test('end at once, by their owner alone', async () => {
    const { administratorId } = await makeAccount(db)
    const stranger = await signIn((await makeAccount(db)).administratorId)
    const [phone, tablet, laptop] = [await signIn(administratorId), await signIn(administratorId), await signIn(administratorId)]

    for (const session of [laptop.session, 'unknown']) {
      expect(await stranger.delete(`auth/sessions/${session}`)).toMatchObject({ status: 404, errors: ['Сессия не найдена'] })
    }
    expect(await laptop.delete(`auth/sessions/${phone.session}`)).toMatchObject({ status: 200 })
    expect(await phone.get('auth/sessions')).toMatchObject({ status: 401, errors: ['Сессия отозвана'] })
    expect(await refresh(phone.cookie)).toMatchObject({ status: 401 })

    expect(await laptop.post('auth/sessions/end-others', {})).toMatchObject({ status: 200 })
    expect(await refresh(tablet.cookie)).toMatchObject({ status: 401 })

    const cookies = { refresh_token: laptop.cookie }
    for (const time of ['first', 'second']) {
      const { status, reply } = await ask('POST', 'auth/logout', {}, { cookies })
      expect(status, time).toBe(200)
      expect(reply.cookies).toMatchObject([{ name: 'refresh_token', value: '' }])
    }
    expect(await laptop.get('auth/sessions')).toMatchObject({ status: 401 })
    expect(await stranger.get('auth/sessions')).toMatchObject({ status: 200 })
  })
})
