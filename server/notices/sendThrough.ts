import { ne } from 'drizzle-orm'
import { createTransport } from 'nodemailer'
import type { Queries } from '../core/database'
import { decrypt } from '../core/encryption'
import { Refusal } from '../core/Refusal'
import { smtpSettings } from '../tables/settings'
import type { Letter } from './letters'

type MailServer = typeof smtpSettings.$inferSelect

/** As the operator knows it. */
const service = 'SMTP'

/** The service's mail server, once it is set up. */
export async function findMailServer(tx: Queries) {
  const [mailServer] = await tx.select().from(smtpSettings).where(ne(smtpSettings.Host, ''))
  return mailServer
}

/** Hands a letter over, within this time in all. A failure is a refusal that says why. */
export async function sendThrough(server: MailServer, { receiver, subject, text }: Letter, limitMs: number) {
  const password = server.Password ? decrypt(server.Password) : ''
  const transport = createTransport({
    host: server.Host,
    port: server.Port,
    secure: server.UseSsl && server.Port === 465,
    requireTLS: server.UseSsl,
    ignoreTLS: !server.UseSsl,
    auth: server.Username ? { user: server.Username, pass: password } : undefined,
  })
  try {
    await transport.sendMail({
      from: { name: server.FromName, address: server.FromEmail || server.Username },
      to: { name: '', address: receiver },
      subject,
      text: turnArabicLines(text),
      // The library's own limits hold for each step anew.
      signal: AbortSignal.timeout(limitMs),
    })
  } catch (error) {
    const failure = error as MailFailure
    if (isSilence(failure)) throw new Refusal(424, `${service} не отвечает. Попробуйте позже`)
    throw new Refusal(424, `${service}: ошибка ${hideLogin(describe(failure), server.Username, password)}`)
  }
}

/** Many mail programs write plain text from left to right, which would put the parts of an Arabic sentence in the wrong order. */
const turnArabicLines = (text: string) => text.replace(/^[^\p{L}\n]*[\p{Script=Arabic}\p{Script=Hebrew}].*/gmu, '\u202b$&\u202c')

interface MailFailure extends Error {
  code?: string
  /** The code of the network's own failure. */
  originalCode?: string
  /** What the server has said. */
  response?: string
  /** What is wrong with a connection that should be safe. */
  reason?: string
}

/** ESOCKET stands for a refused connection as well as for a refused certificate, whose own codes look like CERT_HAS_EXPIRED. */
const isSilence = ({ code = '', originalCode = '', response }: MailFailure) =>
  !response && (['EABORT', 'ETIMEDOUT', 'EDNS', 'ECONNECTION'].includes(code) || (code === 'ESOCKET' && /^E(?!PROTO)[A-Z]+$/.test(originalCode)))

/** The reason in the server's words. Where it refuses TLS, these would say nothing: "command not recognized". */
const describe = ({ code, response, reason, message }: MailFailure) =>
  ((code !== 'ETLS' && response) || reason || message).replace(/\s+/g, ' ')

/** Some servers repeat the line that they refuse. */
function hideLogin(text: string, user: string, password: string) {
  if (!password) return text
  const secrets = [password, toBase64(password), toBase64(`\0${user}\0${password}`)]
  return secrets.reduce((hidden, secret) => hidden.replaceAll(secret, '•••'), text)
}

const toBase64 = (text: string) => Buffer.from(text).toString('base64')
