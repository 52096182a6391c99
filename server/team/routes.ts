import { administrator } from '../core/access'
import { get } from '../core/requests'
import { listUsers } from './users'

export const teamRoutes = [get('users', administrator, listUsers)]
