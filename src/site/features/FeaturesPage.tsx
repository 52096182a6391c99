import { translate } from '../../i18n/translate'
import { SiteLayout } from '../SiteLayout'
import { SitePageHeading, SiteSection } from '../SiteSection'

export function FeaturesPage() {
  return (
    <SiteLayout>
      <SiteSection>
        <SitePageHeading kicker={translate('Возможности')} title={translate('Возможности программы для автосервиса')} lead={translate('Всё, что автосервис делает за день, — в одной программе.')} />
      </SiteSection>
    </SiteLayout>
  )
}
