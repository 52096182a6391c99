/*
 * Signs in with the given credentials and returns the account's id with a function that sends JSON
 * requests as that user and unwraps Content. A status other than 200 fails the test.
 */
import { expect, inject } from 'vitest'
import type { UserProfile } from '../records/identity'
import type { Credentials } from './signIn'

/** Lets a journey ask the back end itself, for what it begins with or ends in. */
export async function askAs({ email, password }: Credentials) {
  let token = ''
  async function ask<Content>(method: string, path: string, body?: object) {
    const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }
    const reply = await fetch(`${inject('application').address}/api/${path}`, { method, headers, body: JSON.stringify(body) })
    expect(reply.status, `${method} ${path}`).toBe(200)
    return ((await reply.json()) as { Content: Content }).Content
  }
  const { AccessToken, AccountId } = await ask<UserProfile>('POST', 'auth/login', { Email: email, Password: password })
  // ask reads this variable at each call, so later requests carry the token.
  token = AccessToken
  return { accountId: AccountId, ask }
}
