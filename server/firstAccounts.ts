import { eq, sql } from 'drizzle-orm'
import { randomInt } from 'node:crypto'
import { db, Lock, type Queries } from './core/database'
import { hashPassword } from './core/passwords'
import { settings } from './core/settings'
import { makeSampleDemoRequests } from './sample/demoRequests'
import { makeSampleShop } from './sample/sampleShop'
import { SAMPLE_ADMINISTRATOR, SAMPLE_EMPLOYEE } from './sample/team'
import { users } from './tables/admin'

export interface FirstSignIn {
  who: string
  email: string
  password: string
}

/**
 * Makes the first super-administrator while there is none, and with him, where asked for, a sample shop.
 * Gives back the passwords that were made up: they are known at this moment alone.
 */
export async function makeFirstAccounts({ withSampleShop }: { withSampleShop: boolean }): Promise<FirstSignIn[]> {
  if (await hasSuperAdministrator(db)) return []
  const operator = { who: 'Суперадминистратор', email: settings.superAdminEmail ?? 'admin@localhost', password: settings.superAdminPassword ?? makePassword() }
  const administrator = { who: 'Администратор автосервиса', email: SAMPLE_ADMINISTRATOR, password: makePassword() }
  const employee = { who: 'Сотрудник автосервиса', email: SAMPLE_EMPLOYEE, password: makePassword() }
  const [operatorHash, administratorHash, employeeHash] = await Promise.all([operator, administrator, employee].map(({ password }) => hashPassword(password)))

  return db.transaction(async (tx) => {
    await tx.execute(sql`select pg_advisory_xact_lock(${Lock.start})`)
    if (await hasSuperAdministrator(tx)) return []
    const isEmpty = (await tx.$count(users)) === 0
    // Somebody else's database gets no password that its owner hasn't chosen, unless it is new.
    if (!isEmpty && !settings.superAdminPassword) return []
    await tx.insert(users).values({ Role: 'SuperAdmin', Email: operator.email, PasswordHash: operatorHash! })
    const made = settings.superAdminPassword ? [] : [operator]
    if (!withSampleShop || !isEmpty) return made
    await makeSampleShop(tx, { administrator: administratorHash!, employee: employeeHash! })
    await makeSampleDemoRequests(tx)
    return [...made, administrator, employee]
  })
}

const hasSuperAdministrator = async (tx: Queries) => (await tx.$count(users, eq(users.Role, 'SuperAdmin'))) > 0

/** Easy to read off a console and to type: no signs that look alike. */
function makePassword() {
  const signs = 'abcdefghjkmnpqrstuvwxyz23456789'
  return Array.from({ length: 12 }, () => signs[randomInt(signs.length)]).join('')
}
