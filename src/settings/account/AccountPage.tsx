import { translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { SettingsSectionLayout } from '../../shell/settings/SettingsSectionLayout'
import { DeleteAccountCard } from './DeleteAccountCard'

/** The signed-in user's own profile. */
export function AccountPage() {
  usePageTitle(translate('Аккаунт'))
  return (
    <SettingsSectionLayout>
      <DeleteAccountCard />
    </SettingsSectionLayout>
  )
}
