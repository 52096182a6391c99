/*
 * Signs in over HTTP as the administrator the test run provides, creates a second user with a
 * random address through the same API, and returns that user's credentials for a journey to sign
 * in with.
 */
import { expect, inject } from 'vitest'
import type { UserProfile } from '../records/identity'
import type { Credentials } from './signIn'

/** One whose password nobody else needs. */
export async function addAdministrator(): Promise<Credentials> {
  const { address, administrator } = inject('application')
  async function post<Content>(path: string, body: object, token = '') {
    // The login goes out with an empty bearer token, because only its reply brings one.
    const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }
    const reply = await fetch(`${address}/api/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
    expect(reply.status).toBe(200)
    return ((await reply.json()) as { Content: Content }).Content
  }
  const colleague = { email: `${crypto.randomUUID()}@example.com`, password: 'old password' }
  const { AccessToken } = await post<UserProfile>('auth/login', { Email: administrator.email, Password: administrator.password })
  await post('users', { Email: colleague.email, Password: colleague.password, FirstName: 'Павел', LastName: 'Громов', Role: 1 }, AccessToken)
  return colleague
}
