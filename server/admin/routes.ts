import type { AccountRole, Position, PositionCard, User, UserDetails } from '../../records/admin'
import { administrator, administratorOf, operator, userInPerson } from '../core/access'
import { del, get, post, put, underAccount } from '../core/requests'
import { assignPosition, giveRole, releasePosition, takeRole } from './assignments'
import { deleteOwnUser } from './deleteOwnUser'
import { addPosition, changePosition, deletePosition, findAccountOfPosition, listPositions, showPosition } from './positions'
import { addRole, changeRole, deleteRole, listRoles, showRole } from './roles'
import { addUser, changeUser, changeUserRole, findAccountOfUser, listUsers, showUser } from './users'

const administratorOfUser = administratorOf(findAccountOfUser)
const administratorOfPosition = administratorOf(findAccountOfPosition)

export const adminRoutes = [
  get<User[]>('users', administrator, listUsers),
  // Hashes a password, which takes too long for a transaction.
  post<User>('users', administrator, addUser, { ownTransactions: true }),
  get<UserDetails>('users/:userId', administratorOfUser, showUser),
  put<User>('users/:userId', administratorOfUser, changeUser),
  put<User>('users/:userId/role', operator, changeUserRole),
  post('users/:userId/roles', administratorOfUser, giveRole),
  del('users/:userId/roles/:roleId', administratorOfUser, takeRole),
  del('auth/me', userInPerson, deleteOwnUser),

  ...underAccount([
    get<AccountRole[]>('roles', administrator, listRoles),
    post<AccountRole>('roles', administrator, addRole),
    get<AccountRole>('roles/:roleId', administrator, showRole),
    put<AccountRole>('roles/:roleId', administrator, changeRole),
    del('roles/:roleId', administrator, deleteRole),
  ]),

  get<Position[]>('positions', administrator, listPositions),
  post<PositionCard>('positions', administrator, addPosition),
  get<PositionCard>('positions/:positionId', administratorOfPosition, showPosition),
  put<PositionCard>('positions/:positionId', administratorOfPosition, changePosition),
  del('positions/:positionId', administratorOfPosition, deletePosition),
  post('positions/:positionId/assign', administratorOfPosition, assignPosition),
  // The account is found by the user: the position may have been deleted.
  del('positions/:positionId/users/:userId', administratorOfUser, releasePosition),
]
