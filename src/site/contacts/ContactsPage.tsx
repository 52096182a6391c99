import { translate } from '../../i18n/translate'
import { SiteLayout } from '../SiteLayout'
import { SitePageHeading, SiteSection } from '../SiteSection'

export function ContactsPage() {
  return (
    <SiteLayout>
      <SiteSection>
        <SitePageHeading kicker={translate('Контакты')} title={translate('Покажем систему на ваших заказах')} lead={translate('Позвоните или напишите нам.')} />
      </SiteSection>
    </SiteLayout>
  )
}
