import type { Queries } from '../../core/database'
import { createAccount } from '../../operator/accounts'
import { NO_PASSWORD, uniqueAddress } from './admin'

interface AccountFields {
  name?: string
  email?: string
  phone?: string
  administrator?: { firstName?: string; lastName?: string; email?: string; passwordHash?: string; isEmailConfirmed?: boolean }
}

export function makeAccount(tx: Queries, { administrator, ...fields }: AccountFields = {}) {
  return createAccount(tx, {
    name: 'Гараж на Лесной',
    email: uniqueAddress('garage'),
    phone: '+7 495 000-00-00',
    ...fields,
    administrator: {
      firstName: 'Ольга',
      lastName: 'Климова',
      email: uniqueAddress('klimova'),
      passwordHash: NO_PASSWORD,
      isEmailConfirmed: true,
      ...administrator,
    },
  })
}
