import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from './core/database'
import { hashPassword } from './core/passwords'
import { settings } from './core/settings'
import { makeUser } from './sample/builders/admin'
import { makeClient } from './sample/builders/clients'
import { makeAccount } from './sample/builders/operator'
import { bookingRequests } from './tables/catalogues'
import { newId } from './tables/ids'
import { activityLogEntries } from './tables/operator'
import { openShop } from './testing/openShop'
import { lettersTo, useOutbox, waitForTokens } from './testing/outbox'
import { useStandIn } from './testing/standIn'
import { ask, signIn, useTestServer } from './testing/testServer'

useTestServer()
useOutbox()
const captcha = useStandIn()

/** As a browser does that has lost the replies. */
async function sendThrice(send: (options: { headers: Record<string, string> }) => Promise<{ status: number; errors: string[] }>) {
  const headers = { 'idempotency-key': newId() }
  for (const time of ['first', 'second', 'third']) expect(await send({ headers }), time).toMatchObject({ status: 200, errors: [] })
}

test('what can be done only once is a success as often as its request comes', async () => {
  const { path, accountId, administrator } = await openShop()
  const clientId = await makeClient(db, accountId)
  await sendThrice((options) => administrator.delete(`${path}/auto-service-clients/${clientId}`, undefined, options))

  const email = `ira-${Math.random()}@example.com`
  const { administratorId } = await makeAccount(db, { administrator: { email, passwordHash: await hashPassword('former') } })
  await ask('POST', 'auth/forgot-password', { Email: email })
  const [Token] = await waitForTokens(email, 1)
  await sendThrice((options) => ask('POST', 'auth/reset-password', { Token, NewPassword: 'secret' }, options))

  // These end the session with which they come.
  const device = await signIn(administratorId)
  await sendThrice((options) => device.post('auth/change-password', { CurrentPassword: 'secret', NewPassword: 'secret 2' }, options))
  const leaver = await signIn(await makeUser(db, accountId))
  await sendThrice((options) => leaver.delete('auth/me', undefined, options))
})

test('a shop signs up once, with a captcha that is good for one look', async () => {
  const solved = new Set(['solved'])
  captcha.answer = ({ body }) => ({ body: { success: solved.delete(new URLSearchParams(body).get('response')!) } })
  Object.assign(settings, { turnstileSiteKey: 'site', turnstileSecret: 'secret', turnstileVerifyUrl: captcha.address })
  const shop = { AccountName: 'Сервис', Email: `petr-${Math.random()}@example.com`, FirstName: 'Пётр', LastName: 'Ёлкин', Phone: '', Password: 'secret' }
  await sendThrice((options) => ask('POST', 'auth/register-account', { ...shop, CaptchaToken: 'solved' }, options))
  await waitForTokens(shop.Email, 1)
  expect(await lettersTo(shop.Email)).toHaveLength(1)
  settings.turnstileSiteKey = settings.turnstileSecret = undefined
})

test('a repetition counts for no limit, and stands in no log', async () => {
  const { accountId } = await openShop()
  const visit = { ServiceName: 'Замена масла', DesiredAt: new Date().toISOString(), VehicleInfo: null, ClientName: 'Иван', ClientPhone: '+79001234567' }
  const book = (options: object) => ask('POST', `public/accounts/${accountId}/booking-requests`, visit, options)
  for (let visits = 0; visits < 5; visits++) await sendThrice(book)
  expect(await book({})).toMatchObject({ status: 429 })
  expect(await db.$count(bookingRequests)).toBe(5)
  await expect.poll(() => db.$count(activityLogEntries, eq(activityLogEntries.AccountId, accountId))).toBe(6)
})
