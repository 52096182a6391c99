import tls from 'node:tls'
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import type { SmtpSettings } from '../../records/settings'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { smtpSettings } from '../tables/settings'
import { useOutbox } from '../testing/outbox'
import { useStandIn } from '../testing/standIn'
import { certificate, login, startMailServer } from '../testing/startMailServer'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()
// The test letter doesn't go through it.
useOutbox()
const silentServer = useStandIn()

let operator: SignedIn
beforeAll(async () => {
  operator = await signIn(await makeUser(db, null))
})
beforeEach(() => db.delete(smtpSettings))

const path = 'system-settings/smtp'
const settings = { Host: 'localhost', UseSsl: false, Username: login.user, Password: login.password, FromEmail: '', FromName: 'Корвалис' }
const sendTest = () => operator.post(`${path}/test`, { Email: 'ivan@example.com' })

test('keeps the password to itself, and as it is while none is typed', async () => {
  expect((await operator.get(path)).content).toEqual({ Host: '', Port: 465, UseSsl: true, Username: '', HasPassword: false, FromEmail: '', FromName: '' })
  expect(await sendTest()).toMatchObject({ status: 400, errors: ['SMTP не настроен — обратитесь к администратору'] })
  const { Password, ...shown } = settings
  await operator.put(path, { ...settings, Port: 0 })
  const { Password: stored } = (await db.select().from(smtpSettings))[0]!
  expect(stored).not.toContain(Password)
  const { content } = await operator.put<SmtpSettings>(path, { ...settings, Password: '', Port: 587 })
  expect(content).toEqual({ ...shown, Port: 587, HasPassword: true })
  expect((await operator.get(path)).content).toEqual(content)
  expect((await db.select().from(smtpSettings))[0]!.Password).toBe(stored)
})

describe('the test letter', () => {
  const connect = tls.connect as (options: tls.ConnectionOptions, onSecure: () => void) => tls.TLSSocket
  let server: Awaited<ReturnType<typeof startMailServer>>
  afterEach(async () => {
    vi.restoreAllMocks()
    await server.stop()
  })

  /**
   * Trusts the tests' certificate. Port 465, on which TLS begins with the first byte, leads to the test's server: only root
   * could open the real one.
   */
  const trustServer = () =>
    vi.spyOn(tls, 'connect').mockImplementation(((options: tls.ConnectionOptions, onSecure: () => void) =>
      connect({ ...options, ca: certificate, ...(options.port === 465 && { port: server.port }) }, onSecure)) as typeof tls.connect)

  test.each([
    { title: 'without TLS', tls: undefined },
    { title: 'with STARTTLS', tls: 'on request' },
    { title: 'with TLS from the first byte', tls: 'at once' },
  ] as const)('arrives $title', async ({ tls }) => {
    server = await startMailServer({ tls })
    trustServer()
    await operator.put(path, { ...settings, UseSsl: tls !== undefined, Port: tls === 'at once' ? 465 : server.port })
    expect(await sendTest()).toMatchObject({ status: 200, content: null })
    expect(server.letters).toEqual([expect.stringMatching(/^From: =\?UTF-8\?.*<post@example.com>\r\nTo: ivan@example.com\r\n/)])
  })

  test.each([
    { title: 'a wrong login', change: { Password: 'n0-secret' }, error: 'SMTP: ошибка 535 Unknown login post@example.com •••' },
    { title: 'a certificate that nobody knows', tls: 'on request', change: { UseSsl: true }, error: 'SMTP: ошибка self-signed certificate' },
    { title: 'a server without TLS', change: { UseSsl: true }, error: expect.stringMatching(/^SMTP: ошибка Error upgrading connection with STARTTLS: 5/) },
    { title: 'nobody there', change: { Port: 1 }, error: 'SMTP не отвечает. Попробуйте позже' },
    { title: 'an unknown host', change: { Host: 'mail.invalid' }, error: 'SMTP не отвечает. Попробуйте позже' },
    { title: 'silence', isSilent: true, error: 'SMTP не отвечает. Попробуйте позже' },
  ] as const)('says what is wrong: $title', async ({ error, ...trial }) => {
    const { tls, change = {}, isSilent } = { tls: undefined, isSilent: false, ...trial }
    server = await startMailServer({ tls })
    silentServer.answer = () => undefined
    const port = isSilent ? Number(new URL(silentServer.address).port) : server.port
    const limit = AbortSignal.timeout(isSilent ? 300 : 10_000)
    const timeout = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(limit)
    const logged = [vi.spyOn(console, 'warn'), vi.spyOn(console, 'error')]
    await operator.put(path, { ...settings, Port: port, ...change })
    const reply = await sendTest()
    expect(reply).toMatchObject({ status: 424, errors: [error] })
    expect(timeout).toHaveBeenCalledExactlyOnceWith(15_000)
    expect(JSON.stringify([reply.errors, logged.map(({ mock }) => mock.calls)])).not.toContain('n0-')
    expect(server.letters).toEqual([])
  })
})
