import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { emulatePhone } from '../../testing/emulatePhone'

beforeEach(() => {
  vi.resetModules()
  document.head.innerHTML = '<meta name="analytics" data-id="42" data-script="https://counter.example/tag.js">'
  document.body.innerHTML = `
    <a class="site-nav__link" href="/blog/">Блог</a>
    <a class="site-nav__link" href="/login">Войти</a>
    <a class="site-header__cta" href="/register">Попробовать бесплатно</a>
    <a data-platform="windows" href="/login">Windows</a>
    <a data-platform="android" href="/login">Android</a>
    <p id="downloads-versions"></p>`
})

afterEach(() => {
  vi.unstubAllGlobals()
  sessionStorage.clear()
  delete window.ym
})

const links = () => Array.from(document.links, (link) => `${link.textContent} ${link.getAttribute('href')}`)

it.each([
  ['counts guests', () => {}, 'Попробовать бесплатно /register', true],
  ['counts nobody in a phone application', () => emulatePhone('android'), 'Попробовать бесплатно /register', false],
  ['leads whoever is signed in back to his work, uncounted', () => sessionStorage.setItem('velkora_auth', '{}'), 'Перейти в кабинет /', false],
])('a static page %s', async (_, prepare, invitation, isCounted) => {
  prepare()
  await import('./sharedScript')
  expect(links()).toContain(invitation)
  expect(links().includes('Войти /login')).toBe(invitation.includes('/register'))
  expect(window.ym?.a?.map(([, command]) => command)).toEqual(isCounted ? ['init'] : undefined)
  expect(document.scripts).toHaveLength(isCounted ? 1 : 0)
})

it('a download page names what is published, in its own order, and leaves the rest as it is', async () => {
  const answers: Record<string, (reply: Response) => void> = {}
  vi.stubGlobal('fetch', (path: string) => new Promise((resolve) => (answers[path.replace(/.*=/, '')] = resolve)))
  await import('./blocks/downloadsScript')
  const versions = () => document.getElementById('downloads-versions')?.textContent

  answers.android?.(Response.json({ Content: { Version: '2.1', DownloadUrl: 'https://files.example/app.apk' } }))
  await vi.waitFor(() => expect(versions()).toBe('Версии: Android 2.1.'))
  answers.macos?.(new Response('<html>', { status: 502 }))
  answers.ios?.(Response.json({ Errors: ['Ошибка сервера'] }, { status: 500 }))
  answers.windows?.(Response.json({ Content: { Version: '3.0', DownloadUrl: 'https://files.example/app.exe' } }))
  await vi.waitFor(() => expect(versions()).toBe('Версии: Windows 3.0, Android 2.1.'))
  expect(links()).toEqual(expect.arrayContaining(['Windows https://files.example/app.exe', 'Android https://files.example/app.apk']))
})
