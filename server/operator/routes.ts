import { anybody, operator } from '../core/access'
import { del, get, post, put, underAccount } from '../core/requests'
import {
  addAccount,
  archiveAccount,
  changeAccount,
  changeOperatorNotices,
  listAccounts,
  showAccount,
  showOperatorNotices,
  unarchiveAccount,
} from './accounts'
import { listActivity } from './activityLog'
import { publishClientVersion, showClientVersion } from './clientVersions'
import { listActiveUsers, showDashboard } from './dashboard'
import { addDemoRequest, deleteDemoRequest, listDemoRequests, processDemoRequest, prospect } from './demoRequests'
import { grantModules } from './grantModules'

export const operatorRoutes = [
  get('accounts', operator, listAccounts),
  // Hashes a password.
  post('accounts', operator, addAccount, { ownTransactions: true }),
  get('accounts/:accountId', operator, showAccount),
  put('accounts/:accountId', operator, changeAccount),
  ...underAccount([
    post('archive', operator, archiveAccount),
    post('unarchive', operator, unarchiveAccount),
    put('modules', operator, grantModules),
    get('superadmin-notifications', operator, showOperatorNotices),
    put('superadmin-notifications', operator, changeOperatorNotices),
  ]),
  get('superadmin/accounts/:accountId/dashboard', operator, showDashboard),
  get('superadmin/accounts/:accountId/dashboard/active-users', operator, listActiveUsers),
  get('activity-log', operator, listActivity),

  post('leads/demo-request', prospect, addDemoRequest, { jsonBytes: 64 * 1024 }),
  get('leads/demo-requests', operator, listDemoRequests),
  post('leads/demo-requests/:requestId/processed', operator, processDemoRequest),
  del('leads/demo-requests/:requestId', operator, deleteDemoRequest),

  get('clients/version', anybody, showClientVersion),
  put('clients/version', operator, publishClientVersion),
]
