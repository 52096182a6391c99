/*
 * Turns the user's role and the tab parameter of the address into one settings tab and draws its
 * cards. The open tab is kept in the address alone, so a new query string is enough to change it.
 * SettingsPage settles the tab, SettingsTabPage sets the title and the frame, and TabCards picks
 * the cards, checking the role again where a card isn't for everybody.
 */
import { useSearchParams } from 'react-router'
import type { UserProfile } from '../../records/identity'
import { useAuth } from '../core/AuthProvider'
import { translate } from '../i18n/translate'
import { usePageTitle } from '../shell/PageHeaderProvider'
import { SettingsSectionLayout } from '../shell/settings/SettingsSectionLayout'
import { findSettingsTab, type SettingsTab, settingsTabLabels } from '../shell/settings/settingsTabs'
import { AppearanceSettings } from './AppearanceSettings'
import { AuditLogCard } from './audit/AuditLogCard'
import { LanguageSettings } from './LanguageSettings'
import { ModuleSwitchesPanel } from './modules/ModuleSwitchesPanel'
import { DevTaskNotificationsCard } from './notices/DevTaskNotificationsCard'
import { SmtpSettingsCard } from './notices/SmtpSettingsCard'
import { SupportNotificationsCard } from './notices/SupportNotificationsCard'
import { TelegramBotCard } from './notices/TelegramBotCard'
import { ActiveSessionsCard } from './password/ActiveSessionsCard'
import { ChangePasswordCard } from './password/ChangePasswordCard'
import { TwoFactorCard } from './password/TwoFactorCard'

/** What can be set for the service, the account, the user and this browser: each role has its own tabs. */
export function SettingsPage() {
  const { user } = useAuth()
  const [query] = useSearchParams()
  // The rest is a component of its own because usePageTitle is a hook and can't be called under a
  // condition; this way it runs only with a user.
  return user && <SettingsTabPage tab={findSettingsTab(user.Role, query.get('tab'))} user={user} />
}

interface TabProps {
  tab: SettingsTab
  user: UserProfile
}

function SettingsTabPage({ tab, user }: TabProps) {
  usePageTitle(translate('Настройки'), translate(settingsTabLabels[tab]))
  return (
    <SettingsSectionLayout>
      <div className="flex flex-col gap-4">
        <TabCards tab={tab} user={user} />
      </div>
    </SettingsSectionLayout>
  )
}

/** Cards that belong to another role stay away, whatever the address says. */
function TabCards({ tab, user }: TabProps) {
  const isOperator = user.Role === 'SuperAdmin'
  switch (tab) {
    case 'modules':
      // React draws nothing for false, null or an empty string, so a user without an account gets
      // an empty tab.
      return !isOperator && user.AccountId && <ModuleSwitchesPanel accountId={user.AccountId} />
    case 'telegram':
      // One card serves both levels; the prefix decides whose settings it works on.
      return <TelegramBotCard prefix={isOperator ? 'api/system-settings' : 'api/account-settings'} />
    case 'smtp':
      return isOperator && <SmtpSettingsCard />
    case 'notifications':
      // An administrator gets both cards, the other roles just the second.
      return (
        <>
          {user.Role === 'AccountAdmin' && <DevTaskNotificationsCard />}
          <SupportNotificationsCard />
        </>
      )
    case 'theme':
      return <AppearanceSettings />
    case 'language':
      // Needs no role check: the card itself decides between account and browser.
      return <LanguageSettings />
    case 'password':
      return (
        <>
          <ChangePasswordCard />
          {isOperator && <TwoFactorCard />}
          <ActiveSessionsCard />
        </>
      )
    case 'audit':
      return isOperator && <AuditLogCard />
  }
}
