/*
 * Checks how the public pages behave in Russian and in German: which texts get translated, which
 * stay Russian, and where the links lead. A small German table is provided once, each test that
 * needs German switches to it before rendering, and the language is set back to Russian after each
 * test.
 */
import { cleanup, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeAll, expect, it } from 'vitest'
import { setLanguage } from '../i18n/languages'
import { provideTables } from '../i18n/provideTables'
import { openGuestPage } from '../testing/openGuestPage'
import { operator } from './operator'
import { PricingPage } from './pricing/PricingPage'
import { OfferPage } from './legal/OfferPage'
import { RequisitesPage } from './legal/RequisitesPage'

const notice = 'Это перевод для удобства. Юридическую силу имеет текст оферты на русском языке.'

// Only these three texts have a German version here. Other texts may well appear in Russian on a
// German page, and the first test relies on that when it looks for the account number by its
// Russian label.
beforeAll(() =>
  provideTables('de', {
    [notice]: 'Nur der russische Text bindet.',
    [operator.offerEdition]: 'Moskau · Fassung vom 7. Oktober 2026',
    [operator.nameWithInitials]: 'Einzelunternehmer A. P. Wetlugin',
  }),
)
// The result is returned so that Vitest waits for the switch before the next test starts.
afterEach(() => setLanguage('ru'))

const open = (page: ReactNode) => openGuestPage('/page', { '/page': page })
/**
 * Reads the attribute as written, because the href property would give the address resolved
 * against the origin of the test page.
 */
const addressesIn = (part: HTMLElement) => Array.from(part.querySelectorAll('a'), (link) => link.getAttribute('href'))

it('a translated offer says that the Russian one binds, and gives the operator’s details in Russian', async () => {
  open(<OfferPage />)
  expect(screen.queryByText(notice)).toBeNull()
  expect(screen.getByText('г. Москва · Редакция от 7 октября 2026 г.')).toBeTruthy()
  // Takes the Russian rendering out of the document; otherwise the queries below would find two
  // articles.
  cleanup()

  await setLanguage('de')
  open(<OfferPage />)
  expect(screen.getByText('Nur der russische Text bindet.')).toBeTruthy()
  expect(screen.getByText('Moskau · Fassung vom 7. Oktober 2026')).toBeTruthy()
  expect(screen.getByText(/Расчётный счёт/).textContent).toContain(operator.settlementAccount)
  expect(addressesIn(screen.getByRole('article'))).toEqual([
    operator.siteOrigin, '/register', '/privacy.html', `mailto:${operator.email}`, operator.siteOrigin,
  ])
})

// The pricing page has three plan buttons, then the mail link and the contacts link of the closing
// sentence, in document order. The privacy page is expected without the language prefix.
it.each([
  ['pricing page', PricingPage, ['/de/contacts/', '/de/contacts/', '/de/contacts/', `mailto:${operator.email}`, '/de/contacts/']],
  ['requisites', RequisitesPage, [`mailto:${operator.email}`, `tel:+${operator.phoneDigits}`, '/de/agreement/', '/privacy.html']],
])('the links of the %s keep the visitor’s language where there is a page in it', async (_, Page, addresses) => {
  await setLanguage('de')
  open(<Page />)
  expect(addressesIn(screen.getByRole('main'))).toEqual(addresses)
})

it('a translated sentence names the operator in its own letters', async () => {
  await setLanguage('de')
  open(<RequisitesPage />)
  expect(screen.getByText(/^Einzelunternehmer A. P. Wetlugin /)).toBeTruthy()
})
