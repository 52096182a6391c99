/*
 * Ties the operator's paths to the functions that answer them, and states for each who may call it
 * and what the reply holds. Most of the paths are for the operator alone. Two are open wider:
 * sending a demo request, held back by the limit inside prospect, and reading the client version,
 * which anybody may do while publishing one stays with the operator.
 */
import type {
  Account,
  AccountListItem,
  AccountUsageDashboard,
  ActiveUserOfDay,
  ActivityLogEntry,
  ClientVersion,
  DemoRequest,
  SuperadminNotificationSettings,
} from '../../records/operator'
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
  get<AccountListItem[]>('accounts', operator, listAccounts),
  // Hashes a password, which takes too long for a transaction.
  post<AccountListItem>('accounts', operator, addAccount, { ownTransactions: true }),
  get<Account>('accounts/:accountId', operator, showAccount),
  put<Account>('accounts/:accountId', operator, changeAccount),
  ...underAccount([
    post<AccountListItem>('archive', operator, archiveAccount),
    post<AccountListItem>('unarchive', operator, unarchiveAccount),
    put<Account>('modules', operator, grantModules),
    get<SuperadminNotificationSettings>('superadmin-notifications', operator, showOperatorNotices),
    put<SuperadminNotificationSettings>('superadmin-notifications', operator, changeOperatorNotices),
  ]),
  get<AccountUsageDashboard>('superadmin/accounts/:accountId/dashboard', operator, showDashboard),
  get<{ Users: ActiveUserOfDay[] }>('superadmin/accounts/:accountId/dashboard/active-users', operator, listActiveUsers),
  get<ActivityLogEntry[]>('activity-log', operator, listActivity),

  post('leads/demo-request', prospect, addDemoRequest, { jsonBytes: 64 * 1024 }),
  get<DemoRequest[]>('leads/demo-requests', operator, listDemoRequests),
  post<DemoRequest>('leads/demo-requests/:requestId/processed', operator, processDemoRequest),
  del('leads/demo-requests/:requestId', operator, deleteDemoRequest),

  get<ClientVersion | null>('clients/version', anybody, showClientVersion),
  put<ClientVersion>('clients/version', operator, publishClientVersion),
]
