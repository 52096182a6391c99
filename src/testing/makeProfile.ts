import type { UserProfile } from '../../records/identity'

/** For tests: a shop's employee, as the back end describes him after the sign-in. */
export const makeProfile = (known: Partial<UserProfile> = {}): UserProfile => ({
  UserId: 'user-1',
  AccountId: 'account-1',
  AccountName: 'Гараж на Лесной',
  AccountLanguage: null,
  Role: 'Employee',
  AccessRights: [],
  FirstName: 'Анна',
  LastName: 'Петрова',
  Email: 'anna@example.com',
  AccessToken: 'token-1',
  RefreshToken: null,
  ...known,
})
