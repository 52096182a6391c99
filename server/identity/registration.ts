/*
 * Lets a shop register itself and its first user confirm his address. Cheap checks and the captcha
 * come first, then the password is hashed, and one transaction creates the account together with
 * its confirmation link. The link's token later comes back to confirmEmail; resendConfirmation
 * makes a further one on request.
 */
import { eq } from 'drizzle-orm'
import { linkRequest, registrationProof, registrationRequest } from '../../records/identity'
import { answerOnce } from '../core/answerOnce'
import { db, onDuplicate } from '../core/database'
import { hashPassword, refuseShortPassword } from '../core/passwords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { ApiRequest } from '../core/requests'
import { createAccount } from '../operator/accounts'
import { users } from '../tables/admin'
import { captchaRefused, passesCaptcha } from './captcha'
import { findLink, findReceiver, refuseWithoutMail, sendLink } from './emailLinks'

/** A shop signs up by itself; its first user has to confirm his address before he can sign in. */
export async function registerAccount(request: ApiRequest) {
  const { body, ip, language } = request
  // Read apart from the form's other fields, so that a request refused here or by the captcha
  // learns nothing about faults in the rest.
  const { CaptchaToken, Website } = readBody(registrationProof, body)
  if (Website) throw new Refusal(400, 'Повторите попытку позже')
  if (!(await passesCaptcha(CaptchaToken, ip))) throw captchaRefused()
  const { AccountName, Email, FirstName, LastName, Phone, Password } = readBody(registrationRequest, body)
  refuseShortPassword(Password)
  // Without mail the new user could never confirm his address, so no account is made.
  await refuseWithoutMail(db)

  const passwordHash = await hashPassword(Password, request.network)
  await answerOnce(request, async (tx) => {
    const administrator = { firstName: FirstName, lastName: LastName, email: Email, passwordHash, isEmailConfirmed: false }
    const { administratorId } = await createAccount(tx, { name: AccountName, email: Email, phone: Phone, language, administrator }).catch(
      onDuplicate(() => new Refusal(409, `Email '${Email}' уже используется`)),
    )
    // The link refers to a user who exists only inside this transaction until it commits, so the
    // request's own tx is replaced by it.
    await sendLink({ ...request, tx }, 'confirm', { Id: administratorId, Email })
  })
}

export async function resendConfirmation(request: ApiRequest) {
  const user = await findReceiver(request)
  // Unknown and already confirmed addresses get the same reply as the others, just no letter.
  if (user && !user.IsEmailConfirmed) await sendLink(request, 'confirm', user)
}

export async function confirmEmail({ tx, body }: ApiRequest) {
  const link = await findLink(tx, 'confirm', readBody(linkRequest, body).Token)
  // The link is left in place, so a second click within its lifetime succeeds again and changes
  // nothing.
  await tx.update(users).set({ IsEmailConfirmed: true }).where(eq(users.Id, link.UserId))
}
