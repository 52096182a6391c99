import { eq, sql } from 'drizzle-orm'
import { mkdir, rename, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { createTransport } from 'nodemailer'
import { db, type Queries } from './database'
import { decrypt, encrypt } from './encryption'
import { newId } from '../tables/ids'
import type { ApiRequest } from './requests'
import { settings } from './settings'
import { letters } from '../tables/core'

export interface Letter {
  receiver: string
  subject: string
  text: string
}

/** The row of "SmtpSettings". */
type MailServer = {
  Host: string
  Port: number
  UseSsl: boolean
  Username: string
  Password: string | null
  FromEmail: string
  FromName: string
}

const RETRY_MS = 60_000

/** Stores a letter with the change that causes it. It leaves after the commit, and the reply doesn't wait for it. */
export async function writeLetter({ tx, afterCommit }: Pick<ApiRequest, 'tx' | 'afterCommit'>, { receiver, subject, text }: Letter) {
  await tx.insert(letters).values({ Receiver: receiver, Subject: subject, Text: encrypt(text) })
  afterCommit(sendWaitingLetters)
}

export const canSendLetters = async (tx: Queries) => Boolean(settings.mailOutbox || (await findMailServer(tx)))

let isStopping = false
const deliveries = new Set<Promise<void>>()

/** Sends what waits, now and from then on, letters of other processes included. Gives back what stops it. */
export function startLetters() {
  isStopping = false
  const timer = setInterval(sendWaitingLetters, RETRY_MS)
  sendWaitingLetters()
  return async function stop() {
    isStopping = true
    clearInterval(timer)
    await Promise.all(deliveries)
  }
}

function sendWaitingLetters() {
  const delivery = sendAll()
    .catch((error) => console.error('The letters that wait could not be read:', error))
    .finally(() => deliveries.delete(delivery))
  deliveries.add(delivery)
}

async function sendAll() {
  while (await sendNextLetter());
}

/** Sends one letter that is due. A failed one is tried again every two minutes, for an hour. */
async function sendNextLetter() {
  const letter = isStopping ? undefined : await takeLetter()
  if (!letter) return false
  try {
    await sendLetter({ receiver: letter.Receiver, subject: letter.Subject, text: decrypt(letter.Text) })
  } catch (error) {
    console.warn(`Letter ${letter.Id} was not sent${letter.IsLastTry ? ' and is given up' : ''}: ${(error as Error).message}`)
    if (!letter.IsLastTry) return true
  }
  await db.delete(letters).where(eq(letters.Id, letter.Id))
  return true
}

/** Takes a letter so that no other process sends it too; should this one die, the letter is due again. */
async function takeLetter() {
  const { rows } = await db.execute<{ Id: string; Receiver: string; Subject: string; Text: string; IsLastTry: boolean }>(sql`
    update "Letter" set "NextTryAt" = now() + interval '2 minutes'
    where "Id" = (select "Id" from "Letter" where "NextTryAt" <= now() order by "NextTryAt" limit 1 for update skip locked)
    returning "Id", "Receiver", "Subject", "Text", "CreatedAt" < now() - interval '1 hour' as "IsLastTry"`)
  return rows[0]
}

/** Over the stored mail server, else into the outbox folder. */
async function sendLetter(letter: Letter) {
  const mailServer = await findMailServer(db)
  if (mailServer) return sendThrough(mailServer, letter)
  if (settings.mailOutbox) return putInto(settings.mailOutbox, letter)
  throw new Error('no mail server is set up')
}

async function findMailServer(tx: Queries) {
  const { rows } = await tx.execute<MailServer>(sql`select * from "SmtpSettings" where "Host" <> ''`)
  return rows[0]
}

async function sendThrough(server: MailServer, { receiver, subject, text }: Letter) {
  const transport = createTransport({
    host: server.Host,
    port: server.Port,
    secure: server.UseSsl && server.Port === 465,
    requireTLS: server.UseSsl,
    ignoreTLS: !server.UseSsl,
    auth: server.Username ? { user: server.Username, pass: server.Password ? decrypt(server.Password) : '' } : undefined,
    connectionTimeout: 15_000,
    greetingTimeout: 15_000,
    socketTimeout: 15_000,
  })
  await transport.sendMail({
    from: { name: server.FromName, address: server.FromEmail || server.Username },
    to: { name: '', address: receiver },
    subject,
    text,
  })
}

/** A developer's mailbox: one text file for each letter, in the order of sending. */
async function putInto(outbox: string, { receiver, subject, text }: Letter) {
  const file = path.join(outbox, newId())
  await mkdir(outbox, { recursive: true })
  await writeFile(`${file}.new`, `Кому: ${receiver}\nТема: ${subject}\n\n${text}\n`, { mode: 0o600 })
  await rename(`${file}.new`, `${file}.txt`)
}
