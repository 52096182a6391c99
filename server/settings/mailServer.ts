import { DEFAULT_SMTP_PORT, smtpBody, type SmtpSettings, testLetterBody } from '../../records/settings'
import { db } from '../core/database'
import { encrypt } from '../core/encryption'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { translateInto } from '../core/translations'
import { findMailServer, sendThrough } from '../notices/sendThrough'
import { smtpSettings } from '../tables/settings'

export async function showMailServer({ tx }: UserRequest) {
  const [stored] = await tx.select().from(smtpSettings)
  return toSettings(stored ?? { Host: '', Port: DEFAULT_SMTP_PORT, UseSsl: true, Username: '', Password: null, FromEmail: '', FromName: '' })
}

const toSettings = ({ Host, Port, UseSsl, Username, Password, FromEmail, FromName }: Omit<typeof smtpSettings.$inferSelect, 'Id'>): SmtpSettings => ({
  Host,
  Port,
  UseSsl,
  Username,
  HasPassword: Password !== null,
  FromEmail,
  FromName,
})

export async function changeMailServer({ tx, body }: UserRequest) {
  const { Password, Port, ...server } = readBody(smtpBody, body)
  const settings = { ...server, Port: Port || DEFAULT_SMTP_PORT, ...(Password && { Password: encrypt(Password) }) }
  const [stored] = await tx.insert(smtpSettings).values(settings).onConflictDoUpdate({ target: smtpSettings.Id, set: settings }).returning()
  return toSettings(stored!)
}

/** The operator is waiting for the answer. */
const TEST_LIMIT_MS = 15_000

/** Sent at once, ahead of the letters that wait, and never put into the outbox folder. */
export async function sendTestLetter({ body, language }: UserRequest) {
  const { Email } = readBody(testLetterBody, body)
  const server = await findMailServer(db)
  if (!server) throw new Refusal(400, 'SMTP не настроен — обратитесь к администратору')
  const translate = translateInto(language)
  const subject = translate('Тестовое письмо')
  const text = translate('Почтовый сервер настроен: письма сервиса «Korvalis» доходят.\n\nKorvalis')
  await sendThrough(server, { receiver: Email, subject, text }, TEST_LIMIT_MS)
}
