import { account, administrator, anybody, operator, user } from '../core/access'
import { get, post, put, underAccount } from '../core/requests'
import { addAccount, archiveAccount, changeAccount, listAccounts, showAccount, unarchiveAccount } from './accounts'
import { publishClientVersion, showClientVersion } from './clientVersions'
import { addDevTask } from './devTasks'
import { grantModules, listModules, listModuleSettings, switchModule } from './modules'
import { countUnread } from './support'

const MEGABYTE = 1024 * 1024

export const operatorRoutes = [
  get('accounts', operator, listAccounts),
  // Hashes a password.
  post('accounts', operator, addAccount, { ownTransactions: true }),
  get('accounts/:accountId', operator, showAccount),
  put('accounts/:accountId', operator, changeAccount),
  ...underAccount([
    post('archive', operator, archiveAccount),
    post('unarchive', operator, unarchiveAccount),
    get('modules', account, listModules),
    put('modules', operator, grantModules),
    get('module-settings', administrator, listModuleSettings),
    put('module-settings/:module', administrator, switchModule),
  ]),

  get('clients/version', anybody, showClientVersion),
  put('clients/version', operator, publishClientVersion),

  post('dev-tasks', user, addDevTask, { formFileBytes: 10 * MEGABYTE }),

  get('support/unread-count', user, countUnread),
]
