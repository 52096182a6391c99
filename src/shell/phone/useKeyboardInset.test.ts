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

it('marks the document while a text field has the focus', () => {
  stubDevice('coarse')
  const { unmount } = renderHook(useKeyboardInset)

  focus('input')
  expect(root.dataset.kbdOpen).toBe('true')
  focus('textarea')
  vi.advanceTimersByTime(50)
  expect(root.dataset.kbdOpen).toBe('true')
  focus('[type=checkbox]')
  expect(root.dataset.kbdOpen).toBe('true')
  vi.advanceTimersByTime(50)
  expect(root.dataset.kbdOpen).toBeUndefined()

  focus('input')
  focus('textarea')
  unmount()
  vi.advanceTimersByTime(50)
  expect(root.dataset.kbdOpen).toBeUndefined()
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
  expect([root.dataset.kbdOpen, coveredHeight()]).toEqual([undefined, ''])
})
