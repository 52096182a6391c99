import { account, administrator, operator, ownAdministrator, user } from '../core/access'
import { get, post, put, underAccount } from '../core/requests'
import { listAuditLog } from './auditLog'
import { changeLanguage, showLanguage } from './language'
import { changeMailServer, sendTestLetter, showMailServer } from './mailServer'
import { listModules, listModuleSettings, switchModule } from './modules'
import { changeDevTaskNotices, changeSupportNotices, showDevTaskNotices, showSupportNotices } from './noticeSwitches'
import { changeBot, findChat, showBot, testBot } from './telegramBot'

/** Telegram and the mail server are asked outside of any transaction. */
const ownTransactions = true

export const settingsRoutes = [
  ...underAccount([
    get('language', administrator, showLanguage),
    put('language', administrator, changeLanguage),
    get('modules', account, listModules),
    get('module-settings', administrator, listModuleSettings),
    put('module-settings/:module', administrator, switchModule),
  ]),

  get('account-settings/telegram', ownAdministrator, showBot),
  put('account-settings/telegram', ownAdministrator, changeBot, { ownTransactions }),
  post('account-settings/telegram/check', ownAdministrator, findChat, { ownTransactions }),
  post('account-settings/telegram/test', ownAdministrator, testBot, { ownTransactions }),
  get('account-settings/notifications', ownAdministrator, showDevTaskNotices),
  put('account-settings/notifications', ownAdministrator, changeDevTaskNotices),

  get('system-settings/telegram', operator, showBot),
  put('system-settings/telegram', operator, changeBot, { ownTransactions }),
  post('system-settings/telegram/check-updates', operator, findChat, { ownTransactions }),
  post('system-settings/telegram/test', operator, testBot, { ownTransactions }),
  get('system-settings/smtp', operator, showMailServer),
  put('system-settings/smtp', operator, changeMailServer),
  post('system-settings/smtp/test', operator, sendTestLetter, { ownTransactions }),

  get('support/notification-settings', user, showSupportNotices),
  put('support/notification-settings', user, changeSupportNotices),

  get('audit-log', operator, listAuditLog),
]
