import { eq, getTableColumns, lte, sql } from 'drizzle-orm'
import { mkdir, rename, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { db, type Queries } from '../core/database'
import { decrypt, encrypt } from '../core/encryption'
import { logFailure } from '../core/logFailure'
import type { ApiRequest } from '../core/requests'
import { settings } from '../core/settings'
import { letters } from '../tables/core'
import { newId } from '../tables/ids'
import { findMailServer, sendThrough } from './sendThrough'

export interface Letter {
  receiver: string
  subject: string
  text: string
  /** A notice has that of its attempt. */
  Id?: string
  /** It leaves in two minutes, unless the receiver has read this chat by then. */
  unreadThreadId?: string
}

const RETRY_MS = 60_000
/** Less than the two minutes after which takeLetter gives the letter out again. */
const SENDING_MS = 60_000
const STOPPING_MS = 3000

/** Stores a letter with the change that causes it. It leaves after the commit, and the reply doesn't wait for it. */
export async function writeLetter({ tx, afterCommit }: Pick<ApiRequest, 'tx' | 'afterCommit'>, { Id, receiver, subject, text, unreadThreadId }: Letter) {
  const NextTryAt = unreadThreadId && sql`now() + interval '2 minutes'`
  await tx.insert(letters).values({ Id, Receiver: receiver, Subject: subject, Text: encrypt(text), UnreadThreadId: unreadThreadId, NextTryAt })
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
    // A mail server that doesn't answer keeps nobody from a restart: its letter is due again.
    await Promise.race([Promise.all(deliveries), wait(STOPPING_MS)])
  }
}

function sendWaitingLetters() {
  const delivery = sendAll()
    .catch((error) => logFailure('The letters that wait could not be read', error))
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
  const next = db
    .select({ Id: letters.Id })
    .from(letters)
    .where(lte(letters.NextTryAt, sql`now()`))
    .orderBy(letters.NextTryAt)
    .limit(1)
    .for('update', { skipLocked: true })
  const [letter] = await db
    .update(letters)
    .set({ NextTryAt: sql`now() + interval '2 minutes'` })
    .where(eq(letters.Id, next))
    .returning({ ...getTableColumns(letters), IsLastTry: sql<boolean>`${letters.CreatedAt} < now() - interval '1 hour'` })
  return letter
}

/** Over the stored mail server, else into the outbox folder. */
async function sendLetter(letter: Letter) {
  const mailServer = await findMailServer(db)
  if (mailServer) return sendThrough(mailServer, letter, SENDING_MS)
  if (settings.mailOutbox) return putInto(settings.mailOutbox, letter)
  throw new Error('no mail server is set up')
}

/** A developer's mailbox: one text file for each letter, in the order of sending. */
async function putInto(outbox: string, { receiver, subject, text }: Letter) {
  const file = path.join(outbox, newId())
  await mkdir(outbox, { recursive: true })
  await writeFile(`${file}.new`, `Кому: ${receiver}\nТема: ${subject}\n\n${text}\n`, { mode: 0o600 })
  await rename(`${file}.new`, `${file}.txt`)
}
