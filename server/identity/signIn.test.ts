import { eq, sql } from 'drizzle-orm'
import { beforeAll, describe, expect, test } from 'vitest'
import type { UserProfile } from '../../records/identity'
import { db } from '../core/database'
import { encrypt } from '../core/encryption'
import { hashPassword } from '../core/passwords'
import { settings } from '../core/settings'
import { makeUser } from '../sample/builders/admin'
import { makeAccount } from '../sample/builders/operator'
import { users } from '../tables/admin'
import { attempts } from '../tables/core'
import { userSessions } from '../tables/identity'
import { accounts } from '../tables/operator'
import { useStandIn } from '../testing/standIn'
import { ask, signIn, useTestServer } from '../testing/testServer'
import { makeTotpKey, totpCodeOf } from './totp'

useTestServer()
const captcha = useStandIn()

const PASSWORD = ' Пароль 1 '
let passwordHash: string
beforeAll(async () => {
  passwordHash = await hashPassword(PASSWORD)
})

async function makeShop() {
  const Email = `olga-${Math.random()}@example.com`
  const { accountId, administratorId } = await makeAccount(db, { administrator: { email: Email, passwordHash } })
  return { accountId, userId: administratorId, Email }
}

const logIn = (body: object) => ask<UserProfile>('POST', 'auth/login', { Password: PASSWORD, ...body })
const currentCode = (key: string) => totpCodeOf(key, Math.floor(Date.now() / 30_000))
const change = (userId: string, values: Partial<typeof users.$inferInsert>) => db.update(users).set(values).where(eq(users.Id, userId))

describe('sign-in', () => {
  test('gives a profile, a token that works and a cookie that scripts and other sites never see', async () => {
    const { accountId, userId, Email } = await makeShop()
    const { status, content, reply } = await logIn({ Email: `  ${Email.toUpperCase()} ` })

    expect(status).toBe(200)
    expect(content).toMatchObject({ UserId: userId, AccountId: accountId, AccountName: 'Гараж на Лесной', AccountLanguage: null, Role: 'AccountAdmin', Email, RefreshToken: null })
    expect(reply.cookies).toMatchObject([{ name: 'refresh_token', httpOnly: true, sameSite: 'Strict', path: '/api/auth', maxAge: 2_592_000 }])
    const { content: sessions } = await ask('GET', 'auth/sessions', undefined, { headers: { authorization: `Bearer ${content.AccessToken}` } })
    expect(sessions).toMatchObject([{ IsCurrent: true, IpAddress: '127.0.0.1' }])
  })

  test('refuses in this order', async () => {
    captcha.answer = ({ body }) => ({ body: { success: new URLSearchParams(body).get('response') === 'solved' } })
    Object.assign(settings, { turnstileSiteKey: 'site', turnstileSecret: 'secret', turnstileVerifyUrl: captcha.address })
    const key = makeTotpKey()
    const { accountId, userId, Email } = await makeShop()
    await change(userId, { IsEmailConfirmed: false, IsActive: false, TotpKey: encrypt(key), TotpEnabledAt: new Date().toISOString() })
    await db.update(accounts).set({ IsArchived: true }).where(eq(accounts.Id, accountId))
    await db.insert(attempts).values(Array.from({ length: 10 }, () => ({ Kind: 'sign-in', Key: Email })))

    // Each step mends what the one before was refused for.
    const wrong = { Email, Password: 'Пароль 1' }
    const solved = { Email, CaptchaToken: 'solved' }
    const steps: [mend: () => unknown, body: object, status: number, text: string][] = [
      [() => {}, wrong, 429, 'TOO_MANY_ATTEMPTS|Слишком много неудачных попыток входа. Попробуйте через 15 минут или восстановите пароль'],
      [() => leaveAttempts(Email, 3), wrong, 403, 'CAPTCHA_REQUIRED|Было несколько неудачных попыток — подтвердите, что вы не робот, и войдите снова'],
      [() => {}, { ...wrong, CaptchaToken: 'guessed' }, 400, 'Проверка капчи не пройдена, обновите страницу и попробуйте ещё раз'],
      [() => {}, { ...wrong, CaptchaToken: 'solved' }, 401, 'Неверный email или пароль'],
      [() => {}, solved, 403, 'EMAIL_NOT_CONFIRMED|Email не подтверждён. Перейдите по ссылке из письма или запросите его повторно'],
      [() => change(userId, { IsEmailConfirmed: true }), solved, 403, 'Аккаунт деактивирован'],
      [() => change(userId, { IsActive: true }), solved, 403, 'Аккаунт автосервиса отключён. Обратитесь в поддержку'],
      [() => db.update(accounts).set({ IsArchived: false }).where(eq(accounts.Id, accountId)), solved, 401, 'TOTP_REQUIRED|Введите код из приложения-аутентификатора'],
      [() => {}, { ...solved, TotpCode: '12345' }, 401, 'TOTP_REQUIRED|Неверный код, проверьте время на телефоне и попробуйте ещё раз'],
    ]
    for (const [mend, body, status, text] of steps) {
      await mend()
      expect(await logIn(body)).toMatchObject({ status, errors: [text], content: null })
    }
    // The wrong password and the wrong code have counted, nothing else has.
    expect(await db.$count(attempts, eq(attempts.Key, Email))).toBe(5)
    expect(await logIn({ ...solved, TotpCode: currentCode(key) })).toMatchObject({ status: 200 })
    expect(await db.$count(attempts, eq(attempts.Key, Email))).toBe(0)
    settings.turnstileSecret = undefined
  })

  test('lets ten wrong guesses through however many come at once, for unknown addresses too', async () => {
    const { Email } = await makeShop()
    for (const address of [Email, `nobody-${Email}`]) {
      const replies = await Promise.all(Array.from({ length: 16 }, (_, i) => logIn({ Email: address, Password: `guess ${i}` })))
      expect(replies.filter((reply) => reply.status === 401)).toHaveLength(10)
      expect(replies.filter((reply) => reply.status === 429)).toHaveLength(6)
      expect(await logIn({ Email: address })).toMatchObject({ status: 429 })
    }
    // The lock lasts until the last failure is 15 minutes old, not the first.
    await db.execute(sql`update "Attempt" set "CreatedAt" = now() - interval '16 minutes' where "Id" in (select "Id" from "Attempt" where "Key" = ${Email} limit 9)`)
    await db.execute(sql`update "Attempt" set "CreatedAt" = now() - interval '14 minutes' where "Key" = ${Email} and "CreatedAt" > now() - interval '1 minute'`)
    expect(await logIn({ Email })).toMatchObject({ status: 429 })
    await db.execute(sql`update "Attempt" set "CreatedAt" = "CreatedAt" - interval '2 minutes' where "Key" = ${Email}`)
    expect(await logIn({ Email })).toMatchObject({ status: 200 })
  })

  test('stays open to a user where he is signed in, however often a stranger guesses', async () => {
    const { userId, Email } = await makeShop()
    const guessElsewhere = () => db.insert(attempts).values(Array.from({ length: 10 }, () => ({ Kind: 'sign-in', Key: Email })))
    expect(await logIn({ Email })).toMatchObject({ status: 200 })
    await guessElsewhere()
    expect(await logIn({ Email })).toMatchObject({ status: 200 })
    await guessElsewhere()
    await db.update(userSessions).set({ IpAddress: '203.0.113.7' }).where(eq(userSessions.UserId, userId))
    expect(await logIn({ Email })).toMatchObject({ status: 429 })
  })

  test('takes a code of the second factor once, also when it comes twice at the same time', async () => {
    const key = makeTotpKey()
    const { userId, Email } = await makeShop()
    await change(userId, { TotpKey: encrypt(key), TotpEnabledAt: new Date().toISOString() })
    const TotpCode = currentCode(key)
    const replies = await Promise.all([logIn({ Email, TotpCode }), logIn({ Email, TotpCode })])
    expect(replies.map((reply) => reply.status).toSorted()).toEqual([200, 401])
    // Until its clock was set right, the service took codes of the coming hour.
    await change(userId, { TotpLastStep: Math.floor(Date.now() / 30_000) + 120 })
    expect(await logIn({ Email, TotpCode: currentCode(key) })).toMatchObject({ status: 200 })
  })

  test('says what is wrong when the key that encrypted the second factor is lost', async () => {
    const { userId, Email } = await makeShop()
    await change(userId, { TotpKey: Buffer.alloc(60).toString('base64'), TotpEnabledAt: new Date().toISOString() })
    const text = 'Ключ шифрования DATA_KEY потерян или заменён. Верните прежний из резервной копии'
    expect(await logIn({ Email, TotpCode: '123456' })).toMatchObject({ status: 500, errors: [text] })
  })
})

describe('an operator who works as a user', () => {
  test('has the user’s rights, but neither his password, nor his sessions, nor a way further', async () => {
    const { userId, accountId } = await makeShop()
    await db.update(accounts).set({ IsActive: false }).where(eq(accounts.Id, accountId))
    const operatorId = await makeUser(db, null)
    const operator = await signIn(operatorId)

    const { status, content, reply } = await operator.post<UserProfile>(`auth/impersonate/${userId}`, {})
    expect({ status, content }).toMatchObject({ status: 200, content: { UserId: userId, Role: 'AccountAdmin', AccountId: accountId } })
    expect(reply.cookies).toEqual([])

    const headers = { authorization: `Bearer ${content.AccessToken}` }
    expect(await ask('GET', `accounts/${accountId}/modules`, undefined, { headers })).toMatchObject({ status: 200 })
    const closed = ['POST auth/change-password', 'GET auth/sessions', 'POST auth/sessions/end-others', `DELETE auth/sessions/${operator.session}`, 'GET auth/totp', 'POST auth/totp/setup', `POST auth/impersonate/${userId}`]
    for (const each of closed) {
      const [method, path] = each.split(' ') as ['GET' | 'POST' | 'DELETE', string]
      expect(await ask(method, path, {}, { headers }), each).toMatchObject({ status: 403, errors: ['Недоступно при входе под пользователем'] })
    }

    await change(operatorId, { IsActive: false })
    expect(await ask('GET', `accounts/${accountId}/modules`, undefined, { headers })).toMatchObject({ status: 401 })
  })

  test.each([
    ['nobody', { IsActive: true }, 404, 'Пользователь не найден'],
    ['a deactivated user', { IsActive: false, IsEmailConfirmed: false }, 409, 'Пользователь деактивирован'],
    ['an unconfirmed user', { IsEmailConfirmed: false }, 409, 'Пользователь не подтвердил e-mail при регистрации'],
    ['another operator', { Role: 'SuperAdmin', AccountId: null }, 403, 'Входить под суперадминистратором нельзя'],
  ] as const)('is refused as %s', async (who, values, status, text) => {
    const { userId } = await makeShop()
    await change(userId, values)
    const operator = await signIn(await makeUser(db, null))
    const reply = await operator.post(`auth/impersonate/${who === 'nobody' ? 'nobody' : userId}`, {})
    expect(reply).toMatchObject({ status, errors: [text] })
  })
})

async function leaveAttempts(key: string, count: number) {
  await db.execute(sql`delete from "Attempt" where "Id" in (select "Id" from "Attempt" where "Key" = ${key} offset ${count})`)
}
