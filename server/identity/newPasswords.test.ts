/*
 * Tests the reset of a forgotten password and the change of a known one through the HTTP routes,
 * with letters read from the test outbox. Most cases turn on order and concurrency: which of
 * several simultaneous resets wins, which fault is reported first, and whether parallel guesses
 * are all counted. Other routes, such as login and the session list, show from outside what a
 * change did.
 */
import { sql } from 'drizzle-orm'
import { describe, expect, test } from 'vitest'
import { db } from '../core/database'
import { hashPassword } from '../core/passwords'
import { settings } from '../core/settings'
import { makeAccount } from '../sample/builders/operator'
import { attempts } from '../tables/core'
import { useOutbox, waitForTokens } from '../testing/outbox'
import { ask, signIn, useTestServer } from '../testing/testServer'

useTestServer()
useOutbox()

const post = (path: string, body: object) => ask('POST', `auth/${path}`, body)

describe('a forgotten password', () => {
  async function askForLink() {
    // A random address gives each run its own user and its own count of letters.
    const Email = `ira-${Math.random()}@example.com`
    // The address is left unconfirmed on purpose: the login after the reset succeeds because
    // following the mailed link confirms it.
    const { administratorId: userId } = await makeAccount(db, { administrator: { email: Email, isEmailConfirmed: false } })
    expect(await post('forgot-password', { Email })).toMatchObject({ status: 200, content: null })
    const [Token] = await waitForTokens(Email, 1)
    return { userId, Email, Token }
  }

  test('is replaced through a link that works once, whoever comes first', async () => {
    const { userId, Email, Token } = await askForLink()
    const device = await signIn(userId)
    // Ten failed sign-ins stand against the address. The reset has to forget them, so that they
    // don't weigh on the logins below.
    await db.insert(attempts).values(Array.from({ length: 10 }, () => ({ Kind: 'sign-in', Key: Email })))

    expect(await post('verify-reset-token', { Token })).toMatchObject({ status: 200, content: { Valid: true, Email, Message: '' } })
    // The refusal of a short password must leave the link usable, as the same token is sent again
    // below.
    expect(await post('reset-password', { Token, NewPassword: '12345' })).toMatchObject({ status: 400, errors: ['Пароль должен быть не короче 6 символов'] })

    await post('forgot-password', { Email })
    // The first link stays good when the second is made, so both tokens can compete.
    const [, another] = await waitForTokens(Email, 2)
    const passwords = ['first 1', 'second 2', 'third 3']
    // Two requests share one link and the third has another of the same user. One success must
    // spoil both links, whichever request gets there first.
    const replies = await Promise.all([Token, Token, another].map((token, i) => post('reset-password', { Token: token, NewPassword: passwords[i] })))
    expect(replies.map(({ status }) => status).toSorted()).toEqual([200, 400, 400])
    const winner = replies.findIndex(({ status }) => status === 200)

    expect(await device.get('auth/sessions')).toMatchObject({ status: 401 })
    // The losers' passwords must fail too: a reset that finds its link gone has to leave no trace
    // of the password it had already written.
    for (const [i, Password] of passwords.entries()) {
      expect(await post('login', { Email, Password }), Password).toMatchObject({ status: i === winner ? 200 : 401 })
    }
    expect(await post('verify-reset-token', { Token })).toMatchObject({ status: 400, errors: ['Ссылка недействительна'], content: { Valid: false, Email: '', Message: '' } })
  })

  test('needs a fresh link', async () => {
    const { userId, Token } = await askForLink()
    // 25 hours is just past the one day that a reset link lasts.
    await db.execute(sql`update "EmailLink" set "CreatedAt" = now() - interval '25 hours' where "UserId" = ${userId}`)
    for (const path of ['verify-reset-token', 'reset-password']) {
      expect(await post(path, { Token, NewPassword: 'secret' })).toMatchObject({ status: 400, errors: ['Срок действия ссылки истёк. Запросите письмо повторно'] })
      // An empty body gets as far as the link check and is refused there for its missing token,
      // before the password's length matters.
      expect(await post(path, {})).toMatchObject({ status: 400, errors: ['Token обязателен'] })
    }
  })

  test('gives away no address, and no more than five letters an hour', async () => {
    const Email = `nobody-${Math.random()}@example.com`
    // The two paths alternate to show that they draw on one count: three requests of one kind and
    // two of the other make five, and the sixth is refused.
    for (const path of ['forgot-password', 'resend-confirmation', 'forgot-password', 'resend-confirmation', 'forgot-password']) {
      expect(await post(path, { Email })).toMatchObject({ status: 200, content: null })
    }
    expect(await post('forgot-password', { Email })).toMatchObject({ status: 429, errors: ['Слишком много запросов. Попробуйте через несколько минут'] })
    settings.mailOutbox = undefined
    // Another address is needed here, since the used-up count of the first would answer 429 before
    // the mail check is reached.
    expect(await post('forgot-password', { Email: `other-${Email}` })).toMatchObject({ status: 503, errors: ['Повторите попытку позже'] })
  })
})

describe('the own password', () => {
  test('changes for whoever knows the old one, and signs out every device', async () => {
    const { administratorId } = await makeAccount(db, { administrator: { passwordHash: await hashPassword('old one') } })
    const [laptop, phone] = [await signIn(administratorId), await signIn(administratorId)]
    const change = (CurrentPassword: string, NewPassword: string) => laptop.post('auth/change-password', { CurrentPassword, NewPassword })

    // Both fields are wrong: the old password has a trailing space, so it is compared untrimmed,
    // and the new one is too short. The old one is judged first.
    expect(await change('old one ', 'new')).toMatchObject({ status: 400, errors: ['Неверный email или пароль'] })
    expect(await change('old one', 'new')).toMatchObject({ status: 400, errors: ['Пароль должен быть не короче 6 символов'] })
    expect(await change('old one', 'new one')).toMatchObject({ status: 200 })
    // The laptop that made the change is signed out as well.
    for (const device of [laptop, phone]) expect(await device.get('auth/sessions')).toMatchObject({ status: 401 })
  })

  test('can’t be found out by many guesses at once', async () => {
    const { administratorId } = await makeAccount(db, { administrator: { passwordHash: await hashPassword('old one') } })
    const thief = await signIn(administratorId)
    const guess = (CurrentPassword: string) => thief.post('auth/change-password', { CurrentPassword, NewPassword: 'new one' })
    const replies = await Promise.all(Array.from({ length: 13 }, (_, i) => guess(`guess ${i}`)))
    // Of 13 simultaneous guesses ten are compared and answered 400. The other three must not be,
    // which holds only if a guess is counted before the password is checked.
    expect(replies.filter(({ status }) => status === 400)).toHaveLength(10)
    // Once the guesses are used up, even the right password is turned away.
    expect(await guess('old one')).toMatchObject({ status: 429 })
  })
})
