import { expect, inject } from 'vitest'
import { UserRole, type UserProfile } from '../records/identity'
import { accessRightOf, type ModuleId } from '../records/modules'
import type { Credentials } from './signIn'

/** One whose password nobody else needs: an administrator, or an employee who may use these sections and no others. */
export async function addColleague(...sections: ModuleId[]): Promise<Credentials> {
  const { address, administrator } = inject('application')
  let token = ''
  async function post<Content>(path: string, body: object) {
    const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }
    const reply = await fetch(`${address}/api/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
    expect(reply.status).toBe(200)
    return ((await reply.json()) as { Content: Content }).Content
  }
  const colleague = { email: `${crypto.randomUUID()}@example.com`, password: 'old password' }
  const { AccessToken, AccountId } = await post<UserProfile>('auth/login', { Email: administrator.email, Password: administrator.password })
  token = AccessToken
  const Role = sections.length ? UserRole.Employee : UserRole.AccountAdmin
  const user = await post<{ Id: string }>('users', { Email: colleague.email, Password: colleague.password, FirstName: 'Павел', LastName: 'Громов', Role })
  if (sections.length) {
    const role = await post<{ Id: string }>(`accounts/${AccountId}/roles`, { Name: `Громов ${colleague.email}`, AccessRights: sections.map(accessRightOf) })
    await post(`users/${user.Id}/roles`, { RoleId: role.Id })
  }
  return colleague
}
