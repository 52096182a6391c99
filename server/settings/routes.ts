import type { ModuleId, ModuleSetting } from '../../records/modules'
import type {
  AccountLanguageSetting,
  AuditLogEntry,
  DevTaskNotificationSettings,
  SmtpSettings,
  SupportNotificationSettings,
  TelegramSettings,
} from '../../records/settings'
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
    get<AccountLanguageSetting | null>('language', administrator, showLanguage),
    put<AccountLanguageSetting>('language', administrator, changeLanguage),
    get<ModuleId[]>('modules', account, listModules),
    get<ModuleSetting[]>('module-settings', administrator, listModuleSettings),
    put<ModuleSetting[]>('module-settings/:module', administrator, switchModule),
  ]),

  get<TelegramSettings>('account-settings/telegram', ownAdministrator, showBot),
  put<TelegramSettings>('account-settings/telegram', ownAdministrator, changeBot, { ownTransactions }),
  post<TelegramSettings>('account-settings/telegram/check', ownAdministrator, findChat, { ownTransactions }),
  post('account-settings/telegram/test', ownAdministrator, testBot, { ownTransactions }),
  get<DevTaskNotificationSettings>('account-settings/notifications', ownAdministrator, showDevTaskNotices),
  put<DevTaskNotificationSettings>('account-settings/notifications', ownAdministrator, changeDevTaskNotices),

  get<TelegramSettings>('system-settings/telegram', operator, showBot),
  put<TelegramSettings>('system-settings/telegram', operator, changeBot, { ownTransactions }),
  post<TelegramSettings>('system-settings/telegram/check-updates', operator, findChat, { ownTransactions }),
  post('system-settings/telegram/test', operator, testBot, { ownTransactions }),
  get<SmtpSettings>('system-settings/smtp', operator, showMailServer),
  put<SmtpSettings>('system-settings/smtp', operator, changeMailServer),
  post('system-settings/smtp/test', operator, sendTestLetter, { ownTransactions }),

  get<SupportNotificationSettings>('support/notification-settings', user, showSupportNotices),
  put<SupportNotificationSettings>('support/notification-settings', user, changeSupportNotices),

  get<AuditLogEntry[]>('audit-log', operator, listAuditLog),
]
