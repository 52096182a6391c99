import { accessRightOf, type ModuleId } from '../../records/modules'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeAccount } from '../sample/builders/operator'
import { signIn } from './testServer'

/** A shop of its own for a test, with its administrator signed in. */
export async function openShop() {
  const { accountId, administratorId } = await makeAccount(db)
  return {
    accountId,
    /** Its data lies under this path. */
    path: `accounts/${accountId}`,
    administrator: await signIn(administratorId),
    /** Somebody who holds the right to these sub-modules alone. */
    signInEmployee: async (...modules: ModuleId[]) => signIn(await makeUser(db, accountId, { rights: modules.map(accessRightOf) })),
  }
}
