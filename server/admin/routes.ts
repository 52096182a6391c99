import { administrator } from '../core/access'
import { get } from '../core/requests'
import { listUsers } from './users'

export const adminRoutes = [get('users', administrator, listUsers)]
