import { afterEach, describe, expect, it, vi } from 'vitest'
import hostPage from '../index.html?raw'
import { emulatePhone } from './testing/emulatePhone'

/** What the browser does with the page's head, before it paints anything. */
function readHead() {
  const { head } = new DOMParser().parseFromString(hostPage, 'text/html')
  for (const script of head.querySelectorAll('script:not([src])')) new Function(script.textContent)()
  return document.documentElement
}

afterEach(() => {
  vi.unstubAllGlobals()
  localStorage.clear()
  sessionStorage.clear()
  for (const name of document.documentElement.getAttributeNames()) document.documentElement.removeAttribute(name)
})

describe('a ready-made page stays', () => {
  it.each([
    ['for guests', () => {}, true],
    ['not for those who are signed in', () => localStorage.setItem('velkora_auth', '{}'), false],
    ['nor those who are signed in in this tab', () => sessionStorage.setItem('velkora_auth', '{}'), false],
    ['nor in a phone application', () => emulatePhone('ios'), false],
    ['where storage is closed', () => vi.stubGlobal('localStorage', undefined), true],
  ])('%s', (_, prepare, isSeen) => {
    prepare()
    expect(readHead().classList.contains('awaits-own-page')).toBe(!isSeen)
  })
})

it('has the chosen theme and text size from the start', () => {
  localStorage.setItem('velkora_theme', 'night')
  localStorage.setItem('velkora_text_size', 'default')
  const { theme, textSize } = readHead().dataset
  expect([theme, textSize]).toEqual(['night', undefined])
})
