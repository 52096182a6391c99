/*
 * Follows one operator's second factor through its whole life: setup, enabling, repeated requests
 * and switching off. The test is a single sequence in which each step relies on the state left by
 * the one before, so steps can't be reordered freely. Codes are computed from the key that setup
 * returns, as an authenticator app would do.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import type { TotpSetup, TotpStatus } from '../../records/identity'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { users } from '../tables/admin'
import { signIn, useTestServer } from '../testing/testServer'
import { totpCodeOf } from './totp'

useTestServer()

/**
 * Codes change every 30 seconds: at 95,000 ms the step is 3, and it becomes 4 at 120,000 ms.
 */
const currentCode = (key: string) => totpCodeOf(key, Math.floor(Date.now() / 30_000))
/**
 * One more than the right code, wrapped and padded to six digits: 000041 gives 000042, and 999999
 * gives 000000.
 */
const wrongCode = (key: string) => String((Number(currentCode(key)) + 1) % 1_000_000).padStart(6, '0')

test('the second factor is on from the first right code until another switches it off', async () => {
  const userId = await makeUser(db, null, { Email: 'a+b@example.com' })
  const operator = await signIn(userId)
  const alreadyOn = { status: 409, errors: ['Второй фактор уже включён — сначала отключите его'] }

  expect(await operator.post('auth/totp/enable', { Code: '123456' })).toMatchObject({ status: 400, errors: ['Сначала получите ключ для приложения'] })
  const { content: replaced } = await operator.post<TotpSetup>('auth/totp/setup', {})
  // The second setup replaces the key of the first, whose codes must be refused from then on.
  const { content: setup } = await operator.post<TotpSetup>('auth/totp/setup', {})
  // The plus and the @ of the address have to be percent-encoded in the label.
  expect(setup.Uri).toBe(`otpauth://totp/Korvalis:a%2Bb%40example.com?secret=${setup.Secret}&issuer=Korvalis`)
  const [user] = await db.select().from(users).where(eq(users.Id, userId))
  // The key must not lie in the table in readable form.
  expect(user!.TotpKey).not.toContain(setup.Secret)

  const refused = { status: 400, errors: ['Неверный код — проверьте ключ в приложении и время на телефоне'] }
  expect(await operator.post('auth/totp/enable', { Code: currentCode(replaced.Secret) })).toMatchObject(refused)
  // Neither a setup nor a wrong code switches the factor on.
  expect(await operator.get('auth/totp')).toMatchObject({ content: { Enabled: false, EnabledAt: null } })
  expect(await operator.post('auth/totp/enable', { Code: currentCode(setup.Secret) })).toMatchObject({ status: 200 })
  const { content: status } = await operator.get<TotpStatus>('auth/totp')
  expect(status).toEqual({ Enabled: true, EnabledAt: expect.stringMatching(/Z$/) })
  expect(await operator.post('auth/totp/setup', {})).toMatchObject(alreadyOn)
  // While the factor is on, an empty code gets the conflict rather than the reply for a wrong
  // code.
  expect(await operator.post('auth/totp/enable', { Code: '' })).toMatchObject(alreadyOn)
  // A right code for the key in use is answered as success, so a client that missed the first
  // reply can simply repeat its request.
  expect(await operator.post('auth/totp/enable', { Code: currentCode(setup.Secret) }), 'again, as the reply was lost').toMatchObject({ status: 200 })

  expect(await operator.post('auth/totp/disable', { Code: wrongCode(setup.Secret) })).toMatchObject({ status: 400, errors: ['Неверный код'] })
  expect(await operator.post('auth/totp/disable', { Code: currentCode(setup.Secret) })).toMatchObject({ status: 200 })
  // With the factor off there is nothing left to protect, so the code isn't judged and a repeated
  // request succeeds.
  expect(await operator.post('auth/totp/disable', { Code: '' }), 'off already').toMatchObject({ status: 200 })
  expect(await operator.get('auth/totp')).toMatchObject({ content: { Enabled: false, EnabledAt: null } })
})
