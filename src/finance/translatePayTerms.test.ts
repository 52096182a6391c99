import { expect, it } from 'vitest'
import { masterTerms } from '../../records/lineAmounts'
import { ClientPricingMode, MasterPricingMode } from '../../records/orders'
import { setLanguage } from '../i18n/languages'
import { provideTables } from '../i18n/provideTables'
import { translatePayTerms } from './translatePayTerms'

it('the terms of pay that the back end writes into reports are read in the language of the screen', async () => {
  provideTables('en', { '{rate} ₽/ч × {hours} ч': '{rate} ₽/h × {hours} h', '{0} % от {1} ₽': '{0}% of {1} ₽' })
  await setLanguage('en')
  const line = { MasterId: 'master-1', ClientPricingMode: ClientPricingMode.Price, ClientPrice: 1250.5, MasterHourlyRate: 800, MasterHours: 1.5, MasterPercent: 12 }
  const terms = [MasterPricingMode.HourlyRate, MasterPricingMode.Percent].map((MasterPricingMode) => masterTerms({ ...line, MasterPricingMode }))
  expect(terms.map(translatePayTerms)).toEqual(['800\u00A0₽/h × 1.5 h', '12% of 1,250.5\u00A0₽'])
})
