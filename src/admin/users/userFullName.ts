import type { User } from '../../../records/admin'

/** The surname first, as lists have it. Empty for people who signed up without a name. */
export const userFullName = ({ LastName, FirstName, MiddleName }: Pick<User, 'LastName' | 'FirstName' | 'MiddleName'>) =>
  [LastName, FirstName, MiddleName].filter(Boolean).join(' ')
