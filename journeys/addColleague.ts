/*
 * Creates a user with a random address, acting as the provided administrator. Without sections the
 * user administers the account; with them the user is an employee, who is then given a new role
 * with the access rights of just those sections.
 */
import { inject } from 'vitest'
import { UserRole } from '../records/identity'
import { accessRightOf, type ModuleId } from '../records/modules'
import { askAs } from './askAs'
import type { Credentials } from './signIn'

/** One whose password nobody else needs: an administrator, or an employee who may use these sections and no others. */
export async function addColleague(...sections: ModuleId[]): Promise<Credentials> {
  const { accountId, ask } = await askAs(inject('application').administrator)
  const colleague = { email: `${crypto.randomUUID()}@example.com`, password: 'old password' }
  const Role = sections.length ? UserRole.Employee : UserRole.AccountAdmin
  const user = await ask<{ Id: string }>('POST', 'users', { Email: colleague.email, Password: colleague.password, FirstName: 'Павел', LastName: 'Громов', Role })
  if (sections.length) {
    // The random email in the name keeps roles from separate calls apart.
    const role = await ask<{ Id: string }>('POST', `accounts/${accountId}/roles`, { Name: `Громов ${colleague.email}`, AccessRights: sections.map(accessRightOf) })
    await ask('POST', `users/${user.Id}/roles`, { RoleId: role.Id })
  }
  return colleague
}
