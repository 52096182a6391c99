import { and, desc, eq, sql } from 'drizzle-orm'
import { callService, contentOf } from '../core/callService'
import { addAttempt } from '../core/attempts'
import { db, type Queries } from '../core/database'
import { isOneOf } from '../core/lists'
import { logFailure } from '../core/logFailure'
import { Refusal } from '../core/Refusal'
import type { ApiRequest } from '../core/requests'
import { settings } from '../core/settings'
import { type Translate, translateInto } from '../core/translations'
import { users } from '../tables/admin'
import { attempts, letters } from '../tables/core'
import { pushDevices } from '../tables/identity'
import { accounts } from '../tables/operator'
import { canSendLetters, type Letter, writeLetter } from './letters'
import { findBot, sendMessage } from './telegram'

/*
 * Notices tell somebody of a change that is already stored. Nobody waits for them: one that fails, or has no way to go,
 * leaves a line in the log.
 */

type Change = Pick<ApiRequest, 'tx' | 'afterCommit'>

/** A message to the chat of an account's bot or, without an account, to the operator's. */
export function messageChat({ afterCommit }: Pick<Change, 'afterCommit'>, accountId: string | null, text: string) {
  afterCommit(() =>
    inBackground(async () => {
      const bot = await findBot(db, accountId)
      if (bot?.ChatId) await sendMessage(bot, bot.ChatId, text)
      else console.warn(`A notice was not sent: ${accountId ? `account ${accountId}` : 'the service'} has no bot with a chat`)
    }),
  )
}

interface Push {
  title: string
  body: string
  /** What the application on the phone goes by. */
  data: Record<string, string>
}

/** Anybody can register thousands: asked about all of them at once, the gateway would take every connection of the process. */
const MOST_DEVICES = 20

/** A push to the devices that a user used last. A phone stays registered when he signs out: whoever holds it may read the texts. */
export function pushToUser({ afterCommit }: Pick<Change, 'afterCommit'>, userId: string, push: Push) {
  afterCommit(() =>
    inBackground(async () => {
      const devices = await db
        .select({ Token: pushDevices.Token, Platform: pushDevices.Platform })
        .from(pushDevices)
        .innerJoin(users, and(eq(users.Id, pushDevices.UserId), users.IsActive))
        .where(eq(pushDevices.UserId, userId))
        .orderBy(desc(pushDevices.CreatedAt))
        .limit(MOST_DEVICES)
      if (!settings.pushUrl || !devices.length) console.warn(`No push was sent to user ${userId}: there is no ${devices.length ? 'gateway' : 'device'}`)
      else for (const device of devices) inBackground(() => sendPush(settings.pushUrl!, device, push))
    }),
  )
}

async function sendPush(gateway: string, device: { Token: string; Platform: string }, { title, body, data }: Push) {
  const answer = await callService('Push', gateway, { body: { ...device, Title: title, Body: body, Data: data } })
  // Only the status counts: the gateway may answer with nothing.
  contentOf({ ...answer, content: null })
}

/** Addresses are typed by the shops: whoever gets more than he can read takes the service for a sender of junk. */
const lettersToOne = { kind: 'notice', attempts: 20, minutes: 60 }

/**
 * A letter to a user, in the language that his shop has chosen, or else in his own: somebody else has caused it. Like every
 * letter it is stored with the change.
 */
export async function writeToUser(change: Change, userId: string, write: (translate: Translate) => Omit<Letter, 'receiver' | 'Id'>) {
  const [user] = await change.tx
    .select({ Email: users.Email, Language: sql<string | null>`coalesce(${accounts.Language}, ${users.Language})` })
    .from(users)
    .leftJoin(accounts, eq(accounts.Id, users.AccountId))
    .where(and(eq(users.Id, userId), users.IsActive))
  if (!user) return
  if (!(await canSendLetters(change.tx))) return console.warn(`No letter was written to user ${userId}: there is no mail server`)
  const Id = await addAttempt(change.tx, lettersToOne, user.Email.toLowerCase())
  if (!Id) return console.warn(`No letter was written to user ${userId}: he has got enough lately`)
  await writeLetter(change, { Id, receiver: user.Email, ...write(translateInto(user.Language)) })
}

/** Takes back what waits until a chat's owner has read it, as if it had never been written. */
export async function withdrawLetters(tx: Queries, threadId: string) {
  const withdrawn = await tx.delete(letters).where(eq(letters.UnreadThreadId, threadId)).returning({ Id: letters.Id })
  await tx.delete(attempts).where(isOneOf(attempts.Id, withdrawn.map(({ Id }) => Id)))
}

const underWay = new Set<Promise<void>>()

function inBackground(send: () => Promise<void>) {
  const notice = send()
    .catch((error) => {
      // callService has logged the failure of a service already.
      if (!(error instanceof Refusal)) logFailure('A notice was not sent', error)
    })
    .finally(() => underWay.delete(notice))
  underWay.add(notice)
}

/** Lets those that are under way come to their end. */
export async function finishNotices() {
  while (underWay.size) await Promise.all(underWay)
}
