import { translate } from '../../i18n/translate'
import { SiteLayout } from '../SiteLayout'
import { SitePageHeading, SiteSection } from '../SiteSection'

export function PricingPage() {
  return (
    <SiteLayout>
      <SiteSection>
        <SitePageHeading kicker={translate('Тарифы')} title={translate('Сколько стоит программа для автосервиса')} lead={translate('Все возможности есть в каждом тарифе.')} />
      </SiteSection>
    </SiteLayout>
  )
}
