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
  document.body.innerHTML = '<input><textarea></textarea><input type="checkbox">'
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  root.removeAttribute('style')
})

it('marks the document while a keyboard is open for a text field', () => {
  const { showViewport } = stubDevice('coarse')
  const { unmount } = renderHook(useKeyboardInset)
  const isMarked = () => root.hasAttribute('data-kbd-open')

  focus('input')
  expect(isMarked()).toBe(false)
  showViewport(500)
  expect(isMarked()).toBe(true)
  focus('textarea')
  vi.advanceTimersByTime(50)
  expect(isMarked()).toBe(true)
  // Android closes the keyboard and leaves the focus where it is.
  showViewport(800)
  expect(isMarked()).toBe(false)

  // Other phones make the window itself lower.
  vi.stubGlobal('innerHeight', 500)
  showViewport(500)
  expect([isMarked(), coveredHeight()]).toEqual([true, '0px'])
  focus('[type=checkbox]')
  expect(isMarked()).toBe(false)

  focus('input')
  unmount()
  expect(isMarked()).toBe(false)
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
