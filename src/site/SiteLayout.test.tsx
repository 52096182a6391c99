/*
 * Checks the public frame as a visitor meets it: which menu entry is marked, where the account
 * links lead, whether the page can be zoomed, and what disappears in another language. The tests
 * render through openSite, which puts a page inside a memory router and the real AuthProvider, so
 * a session set from outside reaches the header.
 */
import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../core/AuthProvider'
import { clearSession, setSession } from '../core/session'
import { setLanguage } from '../i18n/languages'
import { provideTables } from '../i18n/provideTables'
import { makeProfile } from '../testing/makeProfile'
import { LandingPage } from './landing/LandingPage'
import { SiteLayout } from './SiteLayout'

// Session, stubbed globals and language live outside the rendered tree and would leak into the
// next test.
afterEach(async () => {
  clearSession()
  vi.unstubAllGlobals()
  await setLanguage('ru')
})

const openSite = (address: string, page = <SiteLayout>Тарифы и цены</SiteLayout>) =>
  render(
    <MemoryRouter initialEntries={[address]}>
      <AuthProvider>{page}</AuthProvider>
    </MemoryRouter>,
  )

const linkNames = () => screen.getAllByRole('link').map(({ textContent }) => textContent)

// With and without the final slash the same entry is marked; a deeper address such as
// '/docs/orders/new' marks none. An undefined name stands for an empty list of current links.
it.each([
  ['/', 'Главная'],
  ['/landing', undefined],
  ['/pricing', 'Тарифы'],
  ['/pricing/', 'Тарифы'],
  ['/docs/', 'Документация'],
  ['/docs/orders/new', undefined],
])('at %s the menu marks %s', (address, marked) => {
  openSite(address)
  const current = screen.queryAllByRole('link', { current: 'page' }).map(({ textContent }) => textContent)
  expect(current).toEqual(marked ? [marked] : [])
})

it('leads guests to the sign-in, and to the application as soon as they have signed in', () => {
  openSite('/')
  expect(linkNames()).toEqual(expect.arrayContaining(['Попробовать', 'Войти']))
  // The session changes while the page stays mounted, so this also proves that the header renders
  // anew by itself.
  act(() => setSession(makeProfile()))
  expect(linkNames()).not.toContain('Войти')
  expect(screen.getByRole('link', { name: 'Перейти в кабинет' }).getAttribute('href')).toBe('/')
})

it('lets a public page be zoomed, and no other', () => {
  // The tag has to exist before rendering, since the layout looks for it once, on mounting.
  document.head.innerHTML = '<meta name="viewport" content="user-scalable=no">'
  const page = openSite('/')
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')!
  expect(viewport.content).not.toContain('user-scalable=no')
  page.unmount()
  expect(viewport.content).toBe('user-scalable=no')
})

it('keeps what exists in Russian alone out of the landing page in other languages', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  // Only this one string has an English text. The rest falls back to Russian, which is why the
  // link 'документации' is still found by its Russian name below.
  provideTables('en', { Тарифы: 'Pricing' })
  await setLanguage('en')
  openSite('/en/', <LandingPage />)
  expect(linkNames()).not.toContain('Блог')
  expect(screen.queryByText('Какие процессы можно автоматизировать в автосервисе')).toBeNull()
  expect(screen.getByRole('link', { name: 'Pricing' }).getAttribute('href')).toBe('/en/pricing/')
  expect(screen.getByRole('link', { name: 'документации' }).getAttribute('href')).toBe('/docs/')
})
