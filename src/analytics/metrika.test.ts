import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { emulatePhone } from '../testing/emulatePhone'

/** The counter's state lasts as long as the page: every test loads it anew. */
beforeEach(() => {
  vi.resetModules()
  document.head.innerHTML = '<meta name="analytics" data-id="42" data-script="https://counter.example/tag.js">'
})

afterEach(() => {
  vi.unstubAllGlobals()
  delete window.ym
  delete window.disableYaCounter42
})

async function visit(path: string, isAuthenticated = false) {
  history.replaceState(null, '', path)
  const { updateSiteAnalytics } = await import('./metrika')
  updateSiteAnalytics(location.pathname, isAuthenticated)
}

const commands = () => window.ym?.a?.map(([, command, detail]) => (command === 'hit' ? detail : command))

it('counts the public pages that a guest opens, until he leaves them', async () => {
  await visit('/login')
  expect(document.scripts).toHaveLength(0)

  for (const path of ['/', '/pricing?from=mail', '/pricing?from=mail', '/en/']) await visit(path)
  expect(Array.from(document.scripts, ({ src, async }) => [src, async])).toEqual([['https://counter.example/tag.js', true]])
  const hits = ['/', '/pricing?from=mail', '/en/'].map((path) => location.origin + path)
  expect(commands()).toEqual(['init', ...hits])
  expect(window.ym?.a?.[0]).toEqual([
    42, 'init', { defer: true, clickmap: true, trackLinks: true, accurateTrackBounce: true, webvisor: false },
  ])
  const { reportGoal } = await import('./metrika')
  reportGoal('registration')
  expect(window.ym?.a?.pop()).toEqual([42, 'reachGoal', 'registration'])

  await visit('/login')
  expect(window.disableYaCounter42).toBe(true)
  await visit('/features')
  expect(commands()).toEqual(['init', ...hits])
})

it.each([
  ['signed-in users', () => {}, true],
  ['the phone applications', () => emulatePhone('android'), false],
  ['a service without a counter', () => document.head.replaceChildren(), false],
])('loads nothing for %s', async (_, prepare, isAuthenticated) => {
  prepare()
  await visit('/', isAuthenticated)
  expect([document.scripts.length, window.ym]).toEqual([0, undefined])
})
