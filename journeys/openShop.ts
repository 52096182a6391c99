import { inject } from 'vitest'
import type { Account } from '../records/operator'
import { askAs } from './askAs'

/** A shop of its own, for a journey that counts what is there or changes it all over. */
export async function openShop(Name = 'Гараж на Садовой') {
  const { ask } = await askAs(inject('application').operator)
  const chief = { email: `${crypto.randomUUID()}@example.com`, password: 'first password' }
  const shop = { Name, Email: chief.email, Phone: '1', AdminEmail: chief.email, AdminPassword: chief.password, AdminFirstName: 'Павел', AdminLastName: 'Громов' }
  const account = await ask<Account>('POST', 'accounts', shop)
  return { chief, account, ...(await askAs(chief)) }
}
