import { sql } from 'drizzle-orm'
import { createServer, type AddressInfo } from 'node:net'
import { expect, test, vi } from 'vitest'
import { letters } from '../tables/core'
import { useTestServer } from '../testing/testServer'
import { db } from './database'
import { startLetters, writeLetter } from './letters'

useTestServer([])

test('a letter waits for the mail server, encrypted, and goes out once', async () => {
  const warning = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const mailServer = await startMailServer()
  await db.execute(sql`insert into "SmtpSettings" ("Host", "Port", "UseSsl", "Username", "FromEmail", "FromName") values ('127.0.0.1', 1, false, '', 'mail@example.com', 'Корвалис')`)

  const afterCommit: (() => unknown)[] = []
  await writeLetter({ tx: db, afterCommit: (run) => afterCommit.push(run) }, { receiver: 'ivan@example.com', subject: 'Link', text: 'https://example.com/?token=secret' })
  for (const run of afterCommit) expect(run()).toBeUndefined()
  await vi.waitFor(() => expect(warning).toHaveBeenCalledOnce())
  const [waiting] = await db.select().from(letters)
  expect(JSON.stringify(waiting)).not.toContain('secret')

  await db.execute(sql`update "SmtpSettings" set "Port" = ${mailServer.port}`)
  await db.execute(sql`update "Letter" set "NextTryAt" = now()`)
  const stops = [startLetters(), startLetters()]
  await vi.waitFor(async () => expect(await db.$count(letters)).toBe(0))
  await Promise.all(stops.map((stop) => stop()))
  expect(mailServer.received).toHaveLength(1)
  expect(mailServer.received[0]).toContain('https://example.com/?token=secret')
  await mailServer.stop()
  warning.mockRestore()
})

/** Takes every letter and keeps what was said. */
async function startMailServer() {
  const received: string[] = []
  const server = createServer((socket) => {
    let said = ''
    let isData = false
    socket.write('220 ready\r\n')
    socket.on('data', (chunk) => {
      said += chunk
      if (isData && !said.endsWith('\r\n.\r\n')) return
      if (isData) received.push(said)
      const asksForData = !isData && said.endsWith('DATA\r\n')
      isData = asksForData
      socket.write(asksForData ? '354 go on\r\n' : '250 ok\r\n')
    })
    socket.on('error', () => {})
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return { port: (server.address() as AddressInfo).port, received, stop: () => new Promise((resolve) => server.close(resolve)) }
}
