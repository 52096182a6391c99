import { translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { ServicesCatalog } from './ServicesCatalog'

/** The work that the shop offers. */
export function ServicesPage() {
  usePageTitle(translate('Услуги'), translate('Справочник услуг и нормо-часов'))
  return <ServicesCatalog />
}
