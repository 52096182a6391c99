import type { UserProfile } from '../../../records/identity'

/** Empty for people who signed up without a name. */
export const fullName = ({ FirstName, LastName }: Pick<UserProfile, 'FirstName' | 'LastName'>) =>
  [FirstName, LastName].filter(Boolean).join(' ')
