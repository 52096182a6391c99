import { afterEach, describe, expect, it, vi } from 'vitest'
import hostPage from '../index.html?raw'
import { emulatePhone } from './testing/emulatePhone'

/** What the browser does with the page before the application's code has arrived. */
function openPage(address: string, prerendered: string | null) {
  history.replaceState(null, '', address)
  document.documentElement.innerHTML = hostPage
  const root = document.querySelector('#root')!
  root.textContent = 'Готовая страница'
  if (prerendered) root.setAttribute('data-prerendered', prerendered)

  for (const script of document.querySelectorAll('script:not([src])')) new Function(script.textContent)()
  return root
}

afterEach(() => {
  vi.unstubAllGlobals()
  localStorage.clear()
  sessionStorage.clear()
  for (const name of document.documentElement.getAttributeNames()) document.documentElement.removeAttribute(name)
})

describe('a ready-made page', () => {
  it.each([
    ['a guest at its own address', '/agreement/', '/agreement', () => {}, true],
    ['a guest at the main page', '/', '/', () => {}, true],
    ['a guest at another address', '/login', '/agreement', () => {}, false],
    ['somebody who is signed in', '/', '/', () => localStorage.setItem('velkora_auth', '{}'), false],
    ['somebody who is signed in in this tab', '/', '/', () => sessionStorage.setItem('velkora_auth', '{}'), false],
    ['a phone application', '/', '/', () => emulatePhone('ios'), false],
    ['a browser with closed storage', '/', '/', () => vi.stubGlobal('localStorage', undefined), true],
  ])('before %s', (_, address, prerendered, prepare, stays) => {
    prepare()
    expect(openPage(address, prerendered).textContent).toBe(stays ? 'Готовая страница' : '')
  })
})

it('has the chosen theme and text size from the start', () => {
  localStorage.setItem('velkora_theme', 'night')
  localStorage.setItem('velkora_text_size', 'default')
  openPage('/', null)
  const { theme, textSize } = document.documentElement.dataset
  expect([theme, textSize]).toEqual(['night', undefined])
})
