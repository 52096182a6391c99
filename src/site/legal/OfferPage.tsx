import { translate } from '../../i18n/translate'
import { SiteLayout } from '../SiteLayout'
import { SitePageHeading, SiteSection } from '../SiteSection'

export function OfferPage() {
  return (
    <SiteLayout>
      <SiteSection width={860}>
        <SitePageHeading kicker={translate('Оферта')} title={translate('Публичная оферта об оказании услуг «Korvalis»')} lead={translate('Предложение заключить договор о доступе к сервису.')} />
      </SiteSection>
    </SiteLayout>
  )
}
