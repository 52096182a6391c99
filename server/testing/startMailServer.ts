import { text } from 'node:stream/consumers'
import { SMTPServer } from 'smtp-server'

export const login = { user: 'post@example.com', password: 'n0-one-knows' }

/** Stands for localhost, and nobody but the tests trusts it. */
export const certificate = `-----BEGIN CERTIFICATE-----
MIIBdTCCARqgAwIBAgIURvl1Ml1Mzf8CTdvH13b7dnBL9E0wCgYIKoZIzj0EAwIw
FDESMBAGA1UEAwwJbG9jYWxob3N0MCAXDTIwMDEwMTAwMDAwMFoYDzIxMjAwMTAx
MDAwMDAwWjAUMRIwEAYDVQQDDAlsb2NhbGhvc3QwWTATBgcqhkjOPQIBBggqhkjO
PQMBBwNCAAQaUDohfe0cLn4F+kY7HfQxy4CfGoSPgD6YfSH7RWMIeJrA0gRb4Jjo
xCdBMiZHcpvR7AYuUGMK5cdzcG2KHzN0o0gwRjAUBgNVHREEDTALgglsb2NhbGhv
c3QwDwYDVR0TAQH/BAUwAwEB/zAdBgNVHQ4EFgQUPb2q0Qlhp25jDk+cfLPPSymZ
sr8wCgYIKoZIzj0EAwIDSQAwRgIhAISrWmkJdSM/yfJrvis21fHJ8pNUes8mQvhc
vgKcrKe1AiEA9k2izkNnXY60bYeq/mPnoLAAXra9JbN285wbIwygnMY=
-----END CERTIFICATE-----`
const key = `-----BEGIN PRIVATE KEY-----
MIGHAgEAMBMGByqGSM49AgEGCCqGSM49AwEHBG0wawIBAQQgfFFQLCQvQf4aLK9P
ijjDpdjYNJ6i34vD27EmYrq2B4GhRANCAAQaUDohfe0cLn4F+kY7HfQxy4CfGoSP
gD6YfSH7RWMIeJrA0gRb4JjoxCdBMiZHcpvR7AYuUGMK5cdzcG2KHzN0
-----END PRIVATE KEY-----`

interface MailServerOptions {
  /** From the first byte, or once the client has asked for it; otherwise the server knows no TLS. */
  tls?: 'at once' | 'on request'
}

/** A mail server that takes letters from whoever has signed in, and keeps them. */
export async function startMailServer({ tls }: MailServerOptions = {}) {
  const letters: string[] = []
  const server = new SMTPServer({
    key,
    cert: certificate,
    secure: tls === 'at once',
    disabledCommands: tls ? [] : ['STARTTLS'],
    allowInsecureAuth: !tls,
    // As careless as a server can be: it repeats what it refuses.
    onAuth: ({ username, password }, _session, done) =>
      username === login.user && password === login.password ? done(null, { user: username }) : done(new Error(`Unknown login ${username} ${password}`)),
    async onData(letter, _session, done) {
      letters.push(await text(letter))
      done()
    },
  })
  server.on('error', () => {})
  await new Promise<void>((resolve) => void server.listen(0, 'localhost', resolve))
  const { port } = server.server.address() as { port: number }
  return { port, letters, stop: () => new Promise<void>((resolve) => server.close(resolve)) }
}
