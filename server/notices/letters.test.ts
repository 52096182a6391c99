import { sql } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { db } from '../core/database'
import { setMailServer } from '../sample/builders/settings'
import { letters } from '../tables/core'
import { login, startMailServer } from '../testing/startMailServer'
import { useTestServer } from '../testing/testServer'
import { startLetters, writeLetter } from './letters'
import { findMailServer, sendThrough } from './sendThrough'

useTestServer([])

test('a letter waits for the mail server, encrypted, and goes out once', async () => {
  const warning = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const mailServer = await startMailServer()
  await setMailServer(db, { Port: 1 })

  const afterCommit: (() => unknown)[] = []
  await writeLetter({ tx: db, afterCommit: (run) => afterCommit.push(run) }, { receiver: 'ivan@example.com', subject: 'Link', text: 'https://example.com/?token=secret' })
  for (const run of afterCommit) expect(run()).toBeUndefined()
  await vi.waitFor(() => expect(warning).toHaveBeenCalledOnce())
  const [waiting] = await db.select().from(letters)
  expect(JSON.stringify(waiting)).not.toContain('secret')

  await setMailServer(db, { Port: mailServer.port, Username: login.user, Password: login.password })
  await db.execute(sql`update "Letter" set "NextTryAt" = now()`)
  const stops = [startLetters(), startLetters()]
  await vi.waitFor(async () => expect(await db.$count(letters)).toBe(0))
  await Promise.all(stops.map((stop) => stop()))
  expect(mailServer.letters).toEqual([expect.stringContaining('https://example.com/?token=secret')])
  await mailServer.stop()
  warning.mockRestore()
})

test('a letter turns its Arabic lines around, for mail programs that write from left to right', async () => {
  const mailServer = await startMailServer()
  await setMailServer(db, { Port: mailServer.port, Username: login.user, Password: login.password })
  const text = 'مرحبًا!\n\n7 أيام: افتح «Korvalis» من هنا.\nhttps://example.com'
  await sendThrough((await findMailServer(db))!, { receiver: 'ahmed@example.com', subject: 'Link', text }, 10_000)
  const [, body] = mailServer.letters[0]!.split('\r\n\r\n')
  const [greeting, , sentence, address] = Buffer.from(body!, 'base64').toString().split('\r\n')
  expect([greeting, sentence, address]).toEqual(['\u202bمرحبًا!\u202c', '\u202b7 أيام: افتح «Korvalis» من هنا.\u202c', 'https://example.com'])
  await mailServer.stop()
})
