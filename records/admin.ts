import type { UserRoleName } from './identity'

export interface User {
  Id: string
  FirstName: string
  LastName: string
  MiddleName: string | null
  Email: string
  Role: UserRoleName
  IsActive: boolean
  CreatedAt: string
  LastLoginAt: string | null
}
