/*
 * Tests how a shop signs up: from the registration form through the mailed link to the first
 * sign-in. The cases also cover the language in which letters and the shop's first records are
 * written, and the order in which faults are reported. Letters are read from the test outbox, and
 * tokens taken from them drive the next requests.
 */
import { eq } from 'drizzle-orm'
import { describe, expect, test, vi } from 'vitest'
import type { UserProfile } from '../../records/identity'
import { db } from '../core/database'
import { settings } from '../core/settings'
import { writeToUser } from '../notices/notices'
import { makeAccount } from '../sample/builders/operator'
import { clientSources } from '../tables/clients'
import { accounts } from '../tables/operator'
import { lettersTo, useOutbox, waitForTokens } from '../testing/outbox'
import { ask, useTestServer } from '../testing/testServer'

useTestServer()
useOutbox()

const post = (path: string, body: object) => ask('POST', `auth/${path}`, body)

/**
 * A valid form with a fresh address; a test overrides just the fields it is about.
 */
const registration = (fields: object = {}) => ({
  AccountName: 'Сервис на Садовой',
  Email: `petr-${Math.random()}@example.com`,
  FirstName: 'Пётр',
  LastName: 'Ёлкин',
  Phone: '',
  Password: 'secret',
  ...fields,
})

describe('registration', () => {
  test('opens a shop whose first user signs in once he has followed the link', async () => {
    const shop = registration()
    const login = { Email: shop.Email, Password: shop.Password }
    expect(await post('register-account', shop)).toMatchObject({ status: 200, content: null })
    // The password is right, yet the sign-in is refused until the address is confirmed.
    expect(await post('login', login)).toMatchObject({ status: 403 })
    await waitForTokens(shop.Email, 1)

    // The address is typed in capitals and still has to reach the same user.
    expect(await post('resend-confirmation', { Email: shop.Email.toUpperCase() })).toMatchObject({ status: 200 })
    const [first, second] = await waitForTokens(shop.Email, 2)
    // Unlike a reset link, a confirmation link isn't used up: the first works twice, and the
    // second works though the address is confirmed already.
    for (const Token of [first, first, second]) expect(await post('confirm-email', { Token })).toMatchObject({ status: 200 })
    expect(await post('login', login)).toMatchObject({ status: 200, content: { AccountName: shop.AccountName, Role: 'AccountAdmin' } })

    // A confirmed user gets the usual reply but no letter, which the count of two at the end
    // proves.
    expect(await post('resend-confirmation', { Email: shop.Email })).toMatchObject({ status: 200, content: null })
    expect(await post('reset-password', { Token: first, NewPassword: 'stolen' }), 'a link for something else').toMatchObject({ status: 400, errors: ['Ссылка недействительна'] })
    expect(await lettersTo(shop.Email)).toHaveLength(2)
  })

  // Only the bare code 'de' leads to German. A browser's usual list of languages and a value
  // shaped like a path both fall back to Russian.
  test.each([
    ['de', 'Bestätigen Sie Ihre E-Mail-Adresse', 'Empfehlung', 'Der Support hat Ihnen geantwortet'],
    ['de-DE,de;q=0.9,en;q=0.8', 'Подтвердите адрес электронной почты', 'Рекомендация', 'Вам ответила поддержка'],
    ['../de', 'Подтвердите адрес электронной почты', 'Рекомендация', 'Вам ответила поддержка'],
  ])('writes in the language that the screen names: %j', async (language, subject, source, laterSubject) => {
    const shop = registration()
    const headers = { 'accept-language': language }
    await ask('POST', 'auth/register-account', shop, { headers })
    const [Token] = await waitForTokens(shop.Email, 1)
    await post('confirm-email', { Token })
    const { content: user } = await ask<UserProfile>('POST', 'auth/login', { Email: shop.Email, Password: shop.Password }, { headers })
    // No header reaches this call, so the letter's language has to come from what was kept about
    // the user. Running the afterCommit callback at once stands in for a commit.
    await writeToUser({ tx: db, afterCommit: (run) => run() }, user.UserId, (translate) => ({ subject: translate('Вам ответила поддержка'), text: '' }))
    // Comparing the whole list fixes the order of the two letters and rules out a third.
    await vi.waitFor(async () =>
      expect(await lettersTo(shop.Email)).toEqual([subject, laterSubject].map((line) => expect.stringContaining(`Тема: ${line}\n`))),
    )
    // The shop's ready-made client sources are stored under names in its language, so they are
    // read from the table.
    const sources = db.select({ Name: clientSources.Name }).from(clientSources).innerJoin(accounts, eq(accounts.Id, clientSources.AccountId))
    expect((await sources.where(eq(accounts.Email, shop.Email))).map(({ Name }) => Name)).toContain(source)
  })

  test('refuses in this order', async () => {
    await makeAccount(db, { email: 'Taken@example.com' })
    // Spaces and other capitals must not hide that the address is taken. The reply shows it
    // trimmed but with the capitals as typed.
    const taken = { Email: ' taken@Example.com ' }
    // Nearly every row carries the fault of the next one as well, so its text proves which check
    // comes first. The second row, for example, has a bad email and a blank shop name, and the
    // email is reported.
    const cases: [fields: object, status: number, text: string][] = [
      [{ Website: 'x', Email: '' }, 400, 'Повторите попытку позже'],
      [{ Email: 'petr', AccountName: ' ' }, 400, 'Укажите email'],
      [{ AccountName: ' ', LastName: '' }, 400, 'Укажите название автосервиса'],
      [{ LastName: '', Password: '' }, 400, 'Укажите ваше имя'],
      [{ ...taken, Password: '12345' }, 400, 'Пароль должен быть не короче 6 символов'],
      [taken, 409, "Email 'taken@Example.com' уже используется"],
    ]
    for (const [fields, status, text] of cases) {
      expect(await post('register-account', registration(fields))).toMatchObject({ status, errors: [text] })
    }
    settings.mailOutbox = undefined
    // The address is taken here too, but 503 comes instead of 409: the mail check runs before the
    // account is created.
    expect(await post('register-account', registration(taken))).toMatchObject({ status: 503, errors: ['Повторите попытку позже'] })
  })
})
