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
  get('users', administrator, listUsers),
  // Hashes a password.
  post('users', administrator, addUser, { ownTransactions: true }),
  get('users/:userId', administratorOfUser, showUser),
  put('users/:userId', administratorOfUser, changeUser),
  put('users/:userId/role', operator, changeUserRole),
  post('users/:userId/roles', administratorOfUser, giveRole),
  del('users/:userId/roles/:roleId', administratorOfUser, takeRole),
  del('auth/me', userInPerson, deleteOwnUser),

  ...underAccount([
    get('roles', administrator, listRoles),
    post('roles', administrator, addRole),
    get('roles/:roleId', administrator, showRole),
    put('roles/:roleId', administrator, changeRole),
    del('roles/:roleId', administrator, deleteRole),
  ]),

  get('positions', administrator, listPositions),
  post('positions', administrator, addPosition),
  get('positions/:positionId', administratorOfPosition, showPosition),
  put('positions/:positionId', administratorOfPosition, changePosition),
  del('positions/:positionId', administratorOfPosition, deletePosition),
  post('positions/:positionId/assign', administratorOfPosition, assignPosition),
  // The position may be gone, the user isn't.
  del('positions/:positionId/users/:userId', administratorOfUser, releasePosition),
]
