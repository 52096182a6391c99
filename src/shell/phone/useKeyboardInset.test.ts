import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useKeyboardInset } from './useKeyboardInset'

const root = document.documentElement
const coveredHeight = () => root.style.getPropertyValue('--kbd-h')

function stubDevice(pointer: 'coarse' | 'fine') {
  const viewport = Object.assign(new EventTarget(), { height: 800 })
  vi.stubGlobal('innerHeight', 800)
  vi.stubGlobal('visualViewport', viewport)
  vi.stubGlobal('matchMedia', (query: string) => ({ matches: query === `(pointer: ${pointer})` }))
  return {
    showViewport(height: number) {
      viewport.height = height
      viewport.dispatchEvent(new Event('resize'))
    },
  }
}

function focus(selector: string) {
  document.querySelector<HTMLElement>(selector)?.focus()
}

beforeEach(() => {
  vi.useFakeTimers()
  document.body.innerHTML = '<input><textarea></textarea><input type="checkbox"><button></button>'
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  root.removeAttribute('style')
})

it('marks the document while a text field has the focus, and while a keyboard is open for it', () => {
  const { showViewport } = stubDevice('coarse')
  const { unmount } = renderHook(useKeyboardInset)
  const marks = () => [root.dataset.kbdOpen, root.dataset.kbdShown]

  focus('input')
  expect(marks()).toEqual(['true', undefined])
  showViewport(500)
  expect(marks()).toEqual(['true', ''])
  focus('textarea')
  vi.advanceTimersByTime(50)
  expect(marks()).toEqual(['true', ''])
  // Android closes the keyboard and leaves the focus where it is.
  showViewport(800)
  expect(marks()).toEqual(['true', undefined])

  // Other phones make the window itself lower.
  vi.stubGlobal('innerHeight', 500)
  showViewport(500)
  expect([...marks(), coveredHeight()]).toEqual(['true', '', '0px'])
  focus('[type=checkbox]')
  vi.advanceTimersByTime(50)
  expect(marks()).toEqual(['true', undefined])

  focus('input')
  vi.advanceTimersByTime(50)
  focus('button')
  // The page moves only after the click that follows.
  expect(marks()).toEqual(['true', ''])
  vi.advanceTimersByTime(50)
  expect(marks()).toEqual([undefined, undefined])

  focus('input')
  unmount()
  expect(marks()).toEqual([undefined, undefined])
})

it('tells how much of the window the keyboard covers', () => {
  const { showViewport } = stubDevice('coarse')
  const { unmount } = renderHook(useKeyboardInset)
  expect(coveredHeight()).toBe('0px')

  const covered = [500, 700, 699, 900].map((height) => {
    showViewport(height)
    return coveredHeight()
  })
  expect(covered).toEqual(['300px', '0px', '101px', '0px'])

  showViewport(500)
  unmount()
  expect(coveredHeight()).toBe('0px')
})

it('leaves the document alone where a mouse is used', () => {
  const { showViewport } = stubDevice('fine')
  renderHook(useKeyboardInset)
  focus('input')
  showViewport(500)
  expect([root.hasAttribute('data-kbd-open'), coveredHeight()]).toEqual([false, ''])
})
