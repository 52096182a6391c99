import { translate } from '../../i18n/translate'
import { SiteLayout } from '../SiteLayout'
import { SitePageHeading, SiteSection } from '../SiteSection'

export function LandingPage() {
  return (
    <SiteLayout>
      <SiteSection>
        <SitePageHeading kicker={translate('Для автосервисов, СТО и шиномонтажей')} title={translate('Программа для автосервиса и СТО: автоматизация от приёмки до прибыли')} lead={translate('Заказ-наряды, клиенты и автомобили, склад запчастей, зарплата мастеров, касса и отчёты — вместо тетради, таблиц и трёх разных программ.')} />
      </SiteSection>
    </SiteLayout>
  )
}
