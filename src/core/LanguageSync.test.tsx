import { act, cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { currentLanguage, setLanguage, useLanguage } from '../i18n/languages'
import { provideSlowTables, provideTables } from '../i18n/provideTables'
import { localeTableLoaders } from '../i18n/tableLoaders'
import { getStoredLanguage, persistLanguage } from '../i18n/visitorLanguage'
import { LanguageSelect } from '../site/LanguageSelect'
import { emulatePhone } from '../testing/emulatePhone'
import { makeProfile } from '../testing/makeProfile'
import { AuthProvider } from './AuthProvider'
import { LanguageSync } from './LanguageSync'
import { clearSession, endImpersonation, setSession, startImpersonation } from './session'

beforeAll(() => {
  for (const code of ['en', 'de', 'fr', 'kk']) provideTables(code)
})

beforeEach(async () => {
  localStorage.clear()
  document.cookie = 'lang=; path=/; max-age=0'
  await setLanguage('ru')
})

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  cleanup()
  clearSession()
})

const languagesSeen = new Set<string>()

function Page() {
  languagesSeen.add(useLanguage())
  return <LanguageSelect />
}

function openPage(address: string) {
  languagesSeen.clear()
  const page = (
    <AuthProvider>
      <LanguageSync />
      <Page />
    </AuthProvider>
  )
  const router = createMemoryRouter([{ path: '*', element: page }], { initialEntries: [address] })
  render(<RouterProvider router={router} />)
  return router
}

const languageShown = () => screen.getByRole<HTMLSelectElement>('combobox', { name: 'Язык' }).value
const seeLanguage = (code: string) => waitFor(() => expect([currentLanguage(), languageShown()]).toEqual([code, code]))
const choose = (name: string) => userEvent.selectOptions(screen.getByRole('combobox', { name: 'Язык' }), name)

it('shows guests the public pages in the language of the address, and keeps the language they came for', async () => {
  persistLanguage('fr')
  const router = openPage('/')
  await seeLanguage('ru')
  await act(() => router.navigate('/de/pricing'))
  await seeLanguage('de')
  await act(() => router.navigate('/pricing'))
  await seeLanguage('ru')
  expect(getStoredLanguage()).toBe('de')
  await act(() => router.navigate('/login'))
  await seeLanguage('de')
})

it('shows the application in the language of the account, and the documentation in Russian', async () => {
  persistLanguage('en')
  setSession(makeProfile({ AccountLanguage: 'kk' }))
  const router = openPage('/')
  await seeLanguage('kk')
  await act(() => router.navigate('/docs/orders/new'))
  await seeLanguage('ru')
  await act(() => router.navigate('/accounts/1/orders'))
  await seeLanguage('kk')

  act(() => setSession(makeProfile({ AccountLanguage: 'xx' })))
  await seeLanguage('en')
})

it('leaves a phone its language where a browser has the landing page', async () => {
  await setLanguage('de')
  emulatePhone('android')
  const router = openPage('/')
  await act(() => router.navigate('/register'))
  expect(languagesSeen).toEqual(new Set(['de']))
})

it('gives the operator his own language back after he has worked in a shop with another', async () => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['de-DE'])
  setSession(makeProfile({ UserId: 'operator', Role: 'SuperAdmin', AccountId: null }))
  openPage('/accounts')
  act(() => startImpersonation(makeProfile({ AccountLanguage: 'kk' })))
  await seeLanguage('kk')
  act(endImpersonation)
  await seeLanguage('de')
  expect(getStoredLanguage()).toBeUndefined()
})

it('calls off a switch when the visitor goes back before the texts have arrived', async () => {
  const finishSpanish = provideSlowTables('es')
  const router = openPage('/')
  await act(() => router.navigate('/es/'))
  await act(() => router.navigate('/'))
  await act(async () => finishSpanish())
  expect(languagesSeen).toEqual(new Set(['ru']))
})

it.each([
  ['/en/features', 'Русский', '/features', 'ru'],
  ['/features', 'Deutsch', '/de/features', 'de'],
  ['/docs/orders/new', 'Français', '/fr/', 'fr'],
  ['/landing', 'Français', '/landing', 'fr'],
])('leads from %s in %s to %s', async (address, name, target, code) => {
  const router = openPage(address)
  await choose(name)
  await seeLanguage(code)
  expect([router.state.location.pathname, getStoredLanguage()]).toEqual([target, code])
})

it('stores a choice whose texts can not be loaded, and stays as it was', async () => {
  delete localeTableLoaders['./locales/hi/common.json']
  openPage('/landing')
  await choose('हिन्दी')
  expect(getStoredLanguage()).toBe('hi')
  await seeLanguage('ru')
})
