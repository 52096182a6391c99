/*
 * Replaces passwords, either through a mailed reset link or for a signed-in user who knows the old
 * one. Both ways hash the new password before their transaction, then check inside it that what
 * they relied on still holds: the link, or the old hash. Both end in setPassword, which also
 * deletes the user's sessions.
 */
import { and, eq } from 'drizzle-orm'
import { linkRequest, passwordChange, passwordReset, type ResetTokenCheck } from '../../records/identity'
import { answerOnce } from '../core/answerOnce'
import { countOwnGuess, forgetFailures } from '../core/attempts'
import { db, type Queries } from '../core/database'
import { hashPassword, isPassword, refuseShortPassword } from '../core/passwords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { ApiRequest, UserRequest } from '../core/requests'
import { users } from '../tables/admin'
import { emailLinks, userSessions } from '../tables/identity'
import { emailKey, FailedSignIn, lockUser } from './credentials'
import { findLink, findReceiver, sendLink } from './emailLinks'

export async function forgotPassword(request: ApiRequest) {
  const user = await findReceiver(request)
  // An unknown or inactive user ends the request quietly, with the same reply as a sent letter.
  if (user?.IsActive) await sendLink(request, 'reset', user)
}

export async function verifyResetToken({ tx, body }: ApiRequest): Promise<ResetTokenCheck> {
  const link = await findLink(tx, 'reset', readBody(linkRequest, body).Token)
  return { Valid: true, Email: link.Email, Message: '' }
}

export async function resetPassword(request: ApiRequest) {
  const { Token, NewPassword } = readBody(passwordReset, request.body)
  // A first look outside the transaction, so that a useless link is refused before a hash is
  // computed for it.
  const { UserId } = await findLink(db, 'reset', Token)
  refuseShortPassword(NewPassword)
  const passwordHash = await hashPassword(NewPassword, request.network)
  await answerOnce(request, async (tx) => {
    // Locks the user: of two requests with links of his, the second finds its link used up.
    await setPassword(tx, UserId, passwordHash)
    // The second look decides. If another request has deleted the link meanwhile, the refusal
    // thrown here also undoes the password just set.
    const { Email } = await findLink(tx, 'reset', Token)
    // Removes all the user's reset links, not just the one used, so older letters stop working
    // too.
    await tx.delete(emailLinks).where(and(eq(emailLinks.UserId, UserId), eq(emailLinks.Purpose, 'reset')))
    // The token was mailed to this address, so following it proves as much as a confirmation link.
    await tx.update(users).set({ IsEmailConfirmed: true }).where(eq(users.Id, UserId))
    await forgetFailures(tx, Object.values(FailedSignIn), emailKey(Email))
  })
}

export async function changePassword(request: UserRequest) {
  const { caller, body, network } = request
  const { CurrentPassword, NewPassword } = readBody(passwordChange, body)
  // Counted before the password is compared, so that parallel guesses can't all slip in under the
  // limit.
  const forgetGuess = await countOwnGuess(caller.userId)
  const [user] = await db.select().from(users).where(eq(users.Id, caller.userId))
  if (!user || !(await isPassword(CurrentPassword, user.PasswordHash, network))) throw wrongPassword()
  // The guess was right and is taken back before the new password is judged: one that is too short
  // costs no attempt.
  await forgetGuess(db)
  refuseShortPassword(NewPassword)
  const passwordHash = await hashPassword(NewPassword, network)
  await answerOnce(request, async (tx) => {
    // Hashing takes time. If the password was changed meanwhile, the old hash no longer matches,
    // nobody is found, and the later request loses.
    if (!(await lockUser(tx, user.Id, user.PasswordHash))) throw wrongPassword()
    await setPassword(tx, user.Id, passwordHash)
  })
}

const wrongPassword = () => new Refusal(400, 'Неверный email или пароль')

/** Signs the user out everywhere: whoever knew the old password must not stay. */
async function setPassword(tx: Queries, userId: string, passwordHash: string) {
  await tx.update(users).set({ PasswordHash: passwordHash }).where(eq(users.Id, userId))
  await tx.delete(userSessions).where(eq(userSessions.UserId, userId))
}
