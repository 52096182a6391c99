import { translate } from '../../i18n/translate'
import { SiteLayout } from '../SiteLayout'
import { SitePageHeading, SiteSection } from '../SiteSection'

export function RequisitesPage() {
  return (
    <SiteLayout>
      <SiteSection width={860}>
        <SitePageHeading kicker={translate('Реквизиты')} title={translate('Реквизиты Исполнителя')} lead={translate('Данные для договора и оплаты.')} />
      </SiteSection>
    </SiteLayout>
  )
}
